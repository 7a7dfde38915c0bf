/*
 * Shows a class's groups for one discipline and, for each pupil, the group they are in, and starts
 * the changes to both. The data come ready in `shown`; this code reads no records for display. A
 * tap on a group leads to changeGroup and one on a pupil to promptPupilAssignment. Outside CP,
 * Proposal can also place the evaluated pupils by the guide and offers to take that back for a
 * while.
 */
import { Plus, WandSparkles } from 'lucide';
import { useMemo } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import type { PupilRecord } from '../../../data/records';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import { editRecords, isCpSupport } from '../module/moduleContext';
import type { ModuleScreenProps } from '../module/ModulePage';
import { PupilList } from '../module/PupilList';
import { LevelGroupClassButton } from '../organisation/LevelGroupClassButton';
import { OrganisationCard } from '../organisation/OrganisationCard';
import { proposeDocumentedAssignments, takeProposalBack, type GroupRecord } from './groups';
import type { ShownGroups } from './RemediationGroupsScreen';
import css from './GroupsView.module.css';
import { changeGroup } from './changeGroup';
import { promptNewGroup } from './promptNewGroup';
import { promptPupilAssignment } from './promptPupilAssignment';

interface GroupsViewProps extends ModuleScreenProps {
  /**
   * In CP its `levels` is an empty map, so nothing here may take a missing level there for a
   * missing evaluation.
   */
  shown: ShownGroups;
}

/** A class of one teacher: its groups, and in which of them each pupil is. */
export function GroupsView({ context, discipline, shown }: GroupsViewProps) {
  const app = useApp();
  const cp = isCpSupport(context);
  const { groups, assignments, levels } = shown;
  // A pupil without an assignment and one whose assignment has a null groupe_id both match no
  // group. The result is the very object from `groups`, which lets the cards below compare by
  // identity.
  const groupOf = (pupilId: string) => groups.find(({ id }) => id === assignments.get(pupilId)?.donnees.groupe_id);
  // Parts that don't apply are falsy and filtered out. A pupil put by hand into a group named
  // "Sons" who has no level reads "Sons · choix manuel · non évalué"; in CP the last part is left
  // out.
  const lineOf = (pupilId: string) =>
    [
      groupOf(pupilId)?.donnees.nom ?? 'Sans groupe',
      assignments.get(pupilId)?.donnees.origine === 'manuel' && 'choix manuel',
      !cp && !levels.has(pupilId) && 'non évalué',
    ]
      .filter(Boolean)
      .join(' · ');
  // Groups and assignments belong to the dependencies: the dialog is given both the groups to
  // choose from and the earlier reason, and would work with old ones otherwise.
  const assign = useMemo(
    () => (record: PupilRecord) => {
      const pupil = context.pupils.find(({ id }) => id === record.student_id)!;
      const { origine, motif } = assignments.get(pupil.id)?.donnees ?? {};
      // A reason is offered again when it came with a manual choice. The standard reason that a
      // proposal stores with origin "auto" is not, so it can't pass for the teacher's words. A
      // null reason becomes an empty text.
      const reason = (origine === 'manuel' && motif) || '';
      return promptPupilAssignment(app, { context, discipline }, { pupil, groups, reason });
    },
    [app, context, discipline, groups, assignments],
  );
  // The size comes from the card, which has already worked out the members.
  const change = useMemo(
    () => (group: GroupRecord, size: number) => changeGroup(app, context, group, size),
    [app, context],
  );
  return (
    <>
      {cp ? (
        <NoticeCard tone="neutre" message={cpNotice} />
      ) : (
        <Proposal context={context} discipline={discipline} isEvaluated={levels.size > 0} />
      )}
      {groups.map((group) => (
        <GroupCard
          key={group.id}
          group={group}
          members={context.pupils.filter(({ id }) => groupOf(id) === group).map(({ name }) => name)}
          onTap={change}
        />
      ))}
      <BigButton
        secondary
        icon={Plus}
        label={cp ? 'Groupe de besoins' : 'Groupe interne'}
        onTap={() => promptNewGroup(app.navigator, { context, discipline })}
      />
      <section>
        <SectionTitle text="Élèves" />
        <PupilList context={context} lineOf={lineOf} onTap={assign} />
      </section>
    </>
  );
}

const cpNotice =
  'Les documents ne définissent pas de test diagnostique CP ni de typologie imposée : créez des groupes de besoins limités à une cible, modifiables à tout moment.';

/**
 * Shown outside CP. `isEvaluated` is true once at least one pupil has a level, and without that
 * the button is unavailable.
 */
function Proposal({ isEvaluated, ...given }: ModuleScreenProps & { isEvaluated: boolean }) {
  const { navigator, platform } = useApp();
  const apply = async () => {
    const { context, discipline } = given;
    // Holds one entry for each pupil that was moved, telling where they were before. With two
    // moved pupils the message counts 2 and offers "Annuler"; with none there is nothing to undo
    // and no action is given.
    const before = await editRecords(context, (editing) =>
      proposeDocumentedAssignments(editing, discipline, platform.clock.today()),
    );
    // Runs as an edit of its own, after the proposal was stored. takeProposalBack reads the
    // assignments afresh, so a pupil placed by hand in the meantime stays there.
    const takeBack = () => editRecords(context, (editing) => takeProposalBack(editing, discipline, before));
    navigator.showTimedMessage(
      `${counted(before.length, 'affectation proposée')} ; les choix manuels sont conservés.`,
      before.length > 0 ? { label: 'Annuler', run: takeBack } : undefined,
    );
  };
  // `organisation` is undefined for both components because this view is shown for a class that
  // follows no level group.
  return (
    <>
      <OrganisationCard {...given} organisation={undefined} />
      <LevelGroupClassButton {...given} organisation={undefined} />
      <NoticeCard tone="neutre" message="Proposition documentée : deux groupes (classe hétérogène)." />
      <BigButton
        icon={WandSparkles}
        label="Appliquer la proposition aux élèves évalués"
        unavailable={!isEvaluated && 'Aucun élève évalué dans cette discipline : commencez par « Évaluations ASER ».'}
        onTap={apply}
      />
    </>
  );
}

interface GroupCardProps {
  group: GroupRecord;
  /**
   * The members' names in class order. Their number is also the size that a tap passes on, so the
   * list must be complete.
   */
  members: readonly string[];
  onTap: (group: GroupRecord, size: number) => Promise<void>;
}
const GroupCard = ({ group, members, onTap }: GroupCardProps) => {
  const { donnees } = group;
  return (
    <SurfaceCard onTap={() => onTap(group, members.length)}>
      <div className={css.group}>
        <h2 className={css.name}>{donnees.nom}</h2>
        {donnees.origine === 'adaptation' && <ToneBadge tone="neutre" text="Adaptation interne" />}
        {donnees.avertissement && <p className={css.notice}>{donnees.avertissement}</p>}
        <p className={css.members}>{members.join(', ') || 'Aucun élève dans ce groupe.'}</p>
        <p className={css.notice}>Toucher pour renommer ou retirer</p>
      </div>
    </SurfaceCard>
  );
};
