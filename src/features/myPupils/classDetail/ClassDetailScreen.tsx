/*
 * Shows one class, chosen by its id, as a header, a summary and up to three tabs. The entry from
 * `useClassEntry` decides the outcome: without one there is a loading or error panel, with one
 * marked gone a way back to the list, otherwise the full page. That same entry is handed down to
 * the summary, the tabs, the refresh and the options menu. The chosen tab and the pupils' view are
 * state of the screen itself, while the tools are worked out from the entry at each render.
 */
import { EllipsisVertical, FolderOpen, GraduationCap, LayoutGrid, UsersRound } from 'lucide';
import { useRef, useState } from 'react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { Tabs } from '../../../ui/choices/Tabs';
import { IconButton } from '../../../ui/IconButton';
import { openMainScreen } from '../../../ui/navigation/openMainScreen';
import { useLikelyScreens, useRoute, type Navigator } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { EmptyState } from '../../../ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../../ui/TextButton';
import { SectionTitle } from '../../../ui/texts/SectionTitle';
import { ScreenHelpButton } from '../../help';
import { BottomTabBar } from '../../mainScreens';
import { classDisplayName, classHub, useClassEntry, type ClassEntry } from '../../schools';
import { SyncStatusRow } from '../../synchronisation';
import { refreshClass } from './refreshClass';
import { classDocuments } from './classDocuments';
import { classMenu } from './classMenu';
import { present } from './classShortcuts';
import { ClassSummary } from './ClassSummary';
import { classTools, mostUsedTools } from './classTools';
import { PupilsTab } from './PupilsTab';
import { ShortcutList } from './ShortcutList';

/**
 * Both flags give starting values for state, so changing them on a mounted screen has no effect.
 * With both set, the documents open first and the contacts wait in the pupils' tab.
 */
export interface ClassDetailScreenProps {
  classId: string;
  /** Opens on the documents of the class. */
  documents?: boolean;
  /** Opens on the pupils with their parents' contacts. */
  contacts?: boolean;
}
/**
 * `as const` keeps the values as literals, from which `Tab` is derived. A tab added here also
 * needs its own branch in the page below, or it opens on nothing.
 */
const tabs = [
  { value: 'eleves', label: 'Élèves', icon: UsersRound, testId: 'onglet_eleves' },
  { value: 'outils', label: 'Outils', icon: LayoutGrid, testId: 'onglet_outils' },
  { value: 'documents', label: 'Documents', icon: FolderOpen, testId: 'onglet_documents' },
] as const;
type Tab = (typeof tabs)[number]['value'];
/**
 * One array for every render, so that its identity doesn't change while another tab is open.
 */
const none = [] as const;

/** One class: its pupils, what can be done with it, and its documents. */
export default function ClassDetailScreen({ classId, documents, contacts = false }: ClassDetailScreenProps) {
  const app = useApp();
  const { entry, gone, failure } = useClassEntry(classId);
  const [tab, setTab] = useState<Tab>(documents ? 'documents' : 'eleves');
  // Held here because `PupilsTab` is unmounted when another tab opens: the search text and the
  // choice of details are still there on return.
  const [view, setView] = useState({ search: '', details: contacts });
  // Has to stay above the early returns, since React needs the same hooks in the same order at
  // each render.
  useLikelyScreens(tab === 'outils' ? mostUsedTools : none);
  // Comes before the test of `gone`, whose message needs the entry for the class name.
  if (!entry)
    return (
      <Page header={<ScreenHeader title="Détail de la classe" />}>
        <LoadingOrErrorPanel message={failure} onRetry={() => void app.service(classHub).load()} />
      </Page>
    );
  if (gone)
    return (
      <Page header={<ScreenHeader title="Détail de la classe" />}>
        <EmptyState
          icon={GraduationCap}
          message={`« ${classDisplayName(entry)} » n'est plus dans vos classes.`}
          action={<TextButton label="Mes classes" onTap={() => backToClasses(app.navigator)} />}
        />
      </Page>
    );
  // An empty list takes the « Outils » tab out of the choices below.
  const tools = present(classTools(entry));
  return (
    <Page
      header={<ScreenHeader title="Détail de la classe" actions={<HeaderActions entry={entry} />} />}
      footer={<BottomTabBar current="mesClasses" onReselect={() => void backToClasses(app.navigator)} />}
      onRefresh={() => refreshClass(app, entry)}
    >
      <SyncStatusRow />
      <ClassSummary entry={entry} />
      <Tabs
        label="Rubriques de la classe"
        options={tabs.filter(({ value }) => value !== 'outils' || tools.length > 0)}
        value={tab}
        onChange={setTab}
      />
      {tab === 'eleves' && <PupilsTab entry={entry} view={view} onView={setView} />}
      {tab === 'outils' && <ShortcutList rows={tools} />}
      {tab === 'documents' &&
        classDocuments(entry).map(({ heading, rows }) => (
          <section key={heading}>
            <SectionTitle text={heading} />
            <ShortcutList rows={present(rows)} />
          </section>
        ))}
    </Page>
  );
}

/**
 * Going back to a list that is already open is tried first; the list is opened as a main screen
 * when `backTo` gives a falsy answer.
 */
const backToClasses = async (navigator: Navigator) =>
  (await navigator.backTo(routes.classes)) || openMainScreen(navigator, routes.classes);

function HeaderActions({ entry }: { entry: ClassEntry }) {
  const app = useApp();
  const { close } = useRoute();
  const menuButton = useRef<HTMLButtonElement>(null);
  // The menu's code is loaded at the first tap. The menu answers with the chosen action, or with
  // nothing, and the action runs after `showMenu` has finished. `close` belongs to this screen's
  // route and is passed on for the menu's entries to use.
  const openMenu = async () => {
    const { showMenu } = await import('../../../ui/PopupMenu');
    const run = await showMenu(app.navigator, menuButton.current!, classMenu(app, entry, close));
    await run?.();
  };
  return (
    <>
      <ScreenHelpButton {...help} />
      <IconButton ref={menuButton} icon={EllipsisVertical} label="Options de la classe" onTap={openMenu} />
    </>
  );
}

const help = {
  title: 'Détail de la classe',
  steps: [
    "Onglet « Élèves » : la liste est toujours dans l'ordre alphabétique. Tapez quelques lettres dans la recherche pour trouver un élève tout de suite.",
    '« Ajouter » crée un élève ; touchez un élève pour modifier sa fiche ou sa photo, ou pour ouvrir son relevé de notes.',
    "Pour toute une liste, ouvrez l'onglet « Documents » : téléchargez le modèle Excel, remplissez-le, puis « Importer depuis Excel ».",
    "Onglet « Outils » : registre d'appel, saisie des notes, compositions, statistiques, groupes d'EPS et, du CP1 au CM2, le PNAPAS.",
  ],
  note: "Le numéro à gauche de chaque élève est son rang dans la liste alphabétique. L'anneau vert indique un garçon, l'anneau prune une fille.",
};
