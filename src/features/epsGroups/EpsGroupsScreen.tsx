/*
 * Lists the groups of the active class, lets the teacher create, rename, recolour and delete them,
 * and exports them as PDF or Word. `GroupsOfClass` opens the groups once and passes that one
 * `opened` object to the summary, the export and the detail screen, so that they work on the same
 * list. Edits ask first in a dialog and then go through `change`; where the dialog gives no
 * answer, nothing is written. The export asks for a format, then hands a function that builds the
 * document to `makeOfferedDocument`.
 */
import { Dumbbell, FileText, Plus, Share } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { IconButton } from '../../ui/IconButton';
import { MenuButton } from '../../ui/MenuButton';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageFoot } from '../../ui/pages/PageFoot';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ProgressRing } from '../../ui/ProgressRing';
import { DraggableSheet } from '../../ui/DraggableSheet';
import { Sheet } from '../../ui/Sheet';
import { SheetAction } from '../../ui/SheetAction';
import { EmptyState } from '../../ui/states/EmptyState';
import { makeOfferedDocument } from '../documents';
import { activeClassOf, ActiveClassPage, classDisplayName, useClassLabel, type ClassEntry } from '../schools';
import { CaptainLine, ColouredCard } from './ColouredCard';
import { epsGroupsFileName } from './document/epsGroupsDocument';
import { showEpsGroupDialog, confirmDeletion } from './GroupDialog';
import { placesOf } from './membership';
import { openEpsGroups, type OpenedEpsGroups } from './openEpsGroups';
import { freeColour, newEpsGroupId, type EpsGroup } from './epsGroup';
import css from './EpsGroupsScreen.module.css';
import { printedGroups } from './printedGroups';
import { useEpsGroups } from './useEpsGroups';
import { counted } from '../../core/numbers';

/**
 * Serves both as the page title and as the start of the exported document's `titre`.
 */
const title = "Groupes d'EPS";

/** The physical-education groups of a class. */
export default function EpsGroupsScreen(given: ForClass) {
  return (
    <ActiveClassPage {...given} title={title}>
      {(entry) => <GroupsOfClass entry={entry} />}
    </ActiveClassPage>
  );
}

function GroupsOfClass({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const classLabel = useClassLabel(activeClassOf(entry));
  const { navigator } = app;
  // The initializer runs on the first render only. Opening in the body instead would make a new
  // object at each render, and the summary and the detail screen would no longer share one with
  // this list.
  const [opened] = useState(() => openEpsGroups(app.platform, entry.record.classroom_id, entry.record.eleves));
  const { groups, change } = useEpsGroups(opened);

  const create = async () => {
    // Only a suggestion, taken from the count: two groups give « Groupe 3 ». After a deletion it
    // can repeat a name still in use, which is allowed, since groups are told apart by their id.
    const initial = { name: `Groupe ${groups.length + 1}`, colour: freeColour(groups, groups.length) };
    const chosen = await showEpsGroupDialog(navigator, { title: 'Nouveau groupe', label: 'Nom du groupe', initial });
    if (!chosen) return;
    // The id is made inside the edit, so that it is checked against the list being changed and not
    // against the one drawn before the dialog opened. `chosen` brings the name and the colour; a
    // new group starts with no captain.
    await change((all) => [...all, { id: newEpsGroupId(opened.now(), all), ...chosen, members: [], teams: [] }]);
  };
  // The whole group serves as `initial`, but the dialog answers only a name and a colour.
  // Spreading that answer over the group therefore leaves its id, members, captain and teams as
  // they were.
  const edit = async (group: EpsGroup) => {
    const question = { title: 'Modifier le groupe', label: 'Nom du groupe', initial: group };
    const chosen = await showEpsGroupDialog(navigator, question);
    if (chosen) await change((all) => all.map((other) => (other.id === group.id ? { ...other, ...chosen } : other)));
  };
  // Teams live inside their group and go with it. The pupils belong to the class, so they stay and
  // are counted among those without a group from then on.
  const remove = async (group: EpsGroup) => {
    const text = "Ses élèves n'auront plus de groupe et ses équipes seront supprimées.";
    if (await confirmDeletion(navigator, group, text)) await change((all) => all.filter(({ id }) => id !== group.id));
  };

  return (
    <Page
      header={
        <PageHeader
          showBack
          title={title}
          subtitle={classLabel}
          actions={groups.length > 0 && <ExportButton entry={entry} opened={opened} />}
        />
      }
      footer={
        <PageFoot>
          <BigButton icon={Plus} label="Créer un groupe" onTap={create} />
        </PageFoot>
      }
    >
      <Summary opened={opened} />
      {groups.length === 0 && (
        <EmptyState
          icon={Dumbbell}
          message={
            "Aucun groupe pour l'instant.\nCréez vos groupes, choisissez leur couleur, puis ajoutez les élèves et désignez les capitaines."
          }
        />
      )}
      {groups.map((group) => (
        <ColouredCard
          key={group.id}
          colour={group.colour}
          onTap={() => navigator.open(routes.epsGroup, { opened, groupId: group.id })}
          menu={
            <MenuButton
              label="Options du groupe"
              about={group.name}
              items={groupOptions}
              onChoose={(option) => (option === 'modifier' ? edit(group) : remove(group))}
            />
          }
        >
          <strong className="title">{group.name}</strong>
          <span className="body-text">
            {counted(group.members.length, 'élève')}
            {group.teams.length > 0 && `  ·  ${counted(group.teams.length, 'équipe')}`}
          </span>
          <CaptainLine name={opened.nameOf(group.captain)} />
        </ColouredCard>
      ))}
    </Page>
  );
}

/**
 * The values are literal types through `as const`; `onChoose` tests for « modifier » and takes
 * anything else as deletion, so a third option would need its own case there.
 */
const groupOptions = [
  { value: 'modifier', label: 'Nom et couleur' },
  { value: 'supprimer', label: 'Supprimer le groupe', danger: true },
] as const;

/** How many pupils have a group; a tap tells who has none. */
function Summary({ opened }: { opened: OpenedEpsGroups }) {
  const { navigator } = useApp();
  const { groups } = useEpsGroups(opened);
  // One entry for each placed pupil, so its size is the number placed. With 3 pupils of whom 2 are
  // in groups, the card says 2/3 and `others` holds the remaining one.
  const places = placesOf(groups);
  const { pupils, nameOf } = opened;
  const others = pupils.filter(({ student_id }) => !places.has(student_id));
  const placed = places.size;
  const names = others.map(({ student_id }) => nameOf(student_id));
  // The card can be tapped only while somebody has no group. The plural of « réparti » follows the
  // number of pupils in the class, not the number placed: 1/3 still takes the s.
  return (
    <SurfaceCard
      testId="resume_groupes"
      {...(others.length > 0 && { onTap: () => navigator.show(<PupilsWithoutGroup names={names} />) })}
    >
      <span className={css.summary}>
        <strong className="title">
          {`${counted(groups.length, 'groupe')}  ·  ${placed}/${counted(pupils.length, 'élève')} réparti${pupils.length < 2 ? '' : 's'}`}
        </strong>
        {pupils.length > 0 && (
          <span className="body-text">
            {others.length > 0
              ? `${counted(others.length, 'élève')} sans groupe · voir la liste`
              : 'Tous les élèves ont un groupe.'}
          </span>
        )}
      </span>
    </SurfaceCard>
  );
}

/**
 * The names are fixed when the sheet is opened. Two pupils may have the same name, so a name would
 * not do as a key; the index does, because this list never changes order.
 */
const PupilsWithoutGroup = ({ names }: { names: readonly string[] }) => (
  <DraggableSheet title="Élèves sans groupe" restsAt={[0.25, 0.6, 0.9]} opensAt={0.6}>
    <ul>
      {names.map((name, index) => (
        <li key={index} className={css.pupil}>
          {name}
        </li>
      ))}
    </ul>
  </DraggableSheet>
);

type Format = 'pdf' | 'docx';

/**
 * Drawn only where there is at least one group, so an export always has a group to print.
 */
function ExportButton({ entry, opened }: { entry: ClassEntry; opened: OpenedEpsGroups }) {
  const app = useApp();
  const route = useRoute();
  const [busy, setBusy] = useState(false);
  const run = async () => {
    const format = await app.navigator.show<Format>(<FormatSheet />);
    // Closing the sheet without choosing a format gives nothing, and the export ends before any
    // work starts.
    if (!format) return;
    const builder = format === 'pdf' ? 'epsGroupsPdf' : 'epsGroupsDocx';
    const className = classDisplayName(entry);
    await makeOfferedDocument(app, route, {
      name: epsGroupsFileName(className, format),
      // Passed as a function, so the groups are gathered when the document is made and not when
      // this object is put together.
      make: () => app.documents.build(builder, printedGroups(opened, entry)),
      onBusy: setBusy,
      direction: {
        categorie: 'groupes_eps',
        titre: `${title} — ${className}`,
        schoolClass: activeClassOf(entry),
      },
    });
  };
  // While the document is being made the ring takes the button's place, which also keeps a second
  // export from being started by another tap.
  return busy ? (
    <ProgressRing size={24} stroke={3} />
  ) : (
    <IconButton icon={Share} label="Exporter en PDF ou Word" onTap={run} />
  );
}

/**
 * The value given to `close` is what `show` answers in `ExportButton`, so it has to be one of the
 * two formats; anything but « pdf » would pick the Word builder there.
 */
function FormatSheet() {
  const { close } = useRoute();
  return (
    <Sheet title="Exporter les groupes">
      <SheetAction icon={FileText} label="PDF" onTap={() => close('pdf')} />
      <SheetAction icon={FileText} label="Word (.docx)" onTap={() => close('docx')} />
    </Sheet>
  );
}
