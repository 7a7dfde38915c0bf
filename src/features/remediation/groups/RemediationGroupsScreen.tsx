/*
 * Loads all that a discipline's groups need in one read and chooses between two views. A class
 * that follows a level group of the school gets LevelGroupView; any other gets GroupsView with its
 * own groups. Both views work on the same loaded value, so groups, assignments and levels on
 * screen come from one load.
 */
import { isCpSupport, type ModuleContext } from '../module/moduleContext';
import { ModulePage, type ModuleScreenProps } from '../module/ModulePage';
import { useRecords } from '../module/useRecords';
import { currentAserLevels } from '../evaluations/evaluations';
import { loadOrganisation } from '../records/classConfiguration';
import { LevelGroupView } from '../organisation/LevelGroupView';
import { currentAssignments, listClassGroupRecords } from './groups';
import { GroupsView } from './GroupsView';

/**
 * Taken from the loader, so a field added to its result reaches GroupsView without a second
 * declaration.
 */
export type ShownGroups = Awaited<ReturnType<typeof loadGroupsScreen>>;

async function loadGroupsScreen(context: ModuleContext, discipline: string) {
  // The reads run side by side. In CP no levels are read, and an empty map keeps the result's
  // shape the same.
  const [groups, assignments, levels, organisation] = await Promise.all([
    listClassGroupRecords(context, discipline),
    currentAssignments(context, discipline),
    isCpSupport(context) ? new Map<string, string>() : currentAserLevels(context, discipline),
    loadOrganisation(context, discipline),
  ]);
  return { groups, assignments, levels, organisation };
}

/** The groups in which the class works a discipline, or the level group of the school that it is. */
export default function RemediationGroupsScreen(given: ModuleScreenProps) {
  const { context, discipline } = given;
  const cp = isCpSupport(context);
  const read = useRecords(context, () => loadGroupsScreen(context, discipline));
  // Undefined until the read has a value, so a level group's page first bears one of the other
  // titles.
  const organisation = read.value?.organisation;
  return (
    <ModulePage
      context={context}
      title={organisation ? 'Groupe de niveau' : cp ? 'Groupes de besoins' : 'Groupes'}
      of={read}
    >
      {(shown) =>
        shown.organisation ? (
          <LevelGroupView {...given} organisation={shown.organisation} levels={shown.levels} />
        ) : (
          <GroupsView {...given} shown={shown} />
        )
      }
    </ModulePage>
  );
}
