/*
 * Brings the exercise collection, the day's selection, its date and its saved history together for
 * CM2 classes. Once the collection is loaded, choices begun earlier are put back; LessonExercises
 * then changes the selection and ChosenExercises saves or exports it. A selection opened from the
 * history replaces the current one, its date and the kept value together. The kept value is what
 * tells saved choices from unsaved ones, so every path that opens or saves a selection has to
 * consider it.
 */
import { BegunWork } from '../../data/begunWork';
import { History } from 'lucide';
import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from '../../app';
import type { ForClass } from '../../core/activeClass';
import { textOf, textsIn } from '../../data/json';
import { confirm } from '../../ui/ConfirmDialog';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { ActiveLevelGate } from '../schools';
import { ChosenExercises } from './ChosenExercises';
import { HistorySheet } from './HistorySheet';
import { LessonExercises } from './LessonExercises';
import { loadStudyCollection, type StudyCollection } from './studyCollection';
import { studyHistory, type DailySelection } from './studyHistory';
import { openSelection, useStudySelection } from './useStudySelection';

/** The exercises that a CM2 class works on after its lessons, chosen day by day. */
export default function SupervisedStudyScreen(given: ForClass) {
  return (
    <ActiveLevelGate
      {...given}
      levels={['CM2']}
      concerned="Les études surveillées concernent"
      title="Études surveillées"
    >
      <SupervisedStudy />
    </ActiveLevelGate>
  );
}

function SupervisedStudy() {
  const app = useApp();
  const { navigator, showTimedMessage } = useRoute();
  const collection = useLoaded(() => loadStudyCollection(app.platform));
  const selection = useStudySelection();
  const [busy, setBusy] = useState(false);
  // Created once and shared with ChosenExercises, which records unsaved choices in the same place
  // that the two states below are read from.
  const [begun] = useState(() => new BegunWork(app.platform, 'etudes_choix_commences'));
  // Read once at the start, before the collection is there. The ids wait here until begin can look
  // them up, unaffected by what is recorded later.
  const [resumed] = useState(() => textsIn(begun.read()?.['exercices']));
  // A resumed selection keeps the day that it was begun for; without one the date is today.
  const [date, setDate] = useState(() => textOf(begun.read()?.['date']) ?? app.platform.clock.today());
  /** As it was last saved, or found in the history. */
  const [kept, setKept] = useState(selection.value);
  const loaded = collection.value;

  // An effect event reads the current selection and app without making them dependencies, so the
  // effect below runs when the collection arrives and not at every change of choice. It leaves
  // kept alone, so resumed choices still count as unsaved.
  const begin = useEffectEvent(({ exercises }: StudyCollection) => {
    // An id that the collection no longer has is dropped, because flatMap flattens the empty
    // array: three ids of which one is unknown give two exercises.
    if (resumed.length > 0)
      openSelection(
        selection,
        resumed.flatMap((id) => exercises.find((exercise) => exercise.id === id) ?? []),
      );
    // The history is loaded here only to report early that it cannot be read; its content is not
    // used until the sheet is opened.
    const unreadable = () => showTimedMessage('Historique illisible. Les données existantes sont conservées.');
    app.service(studyHistory).loadHistory().catch(unreadable);
  });
  useEffect(() => {
    if (loaded) begin(loaded);
  }, [loaded]);

  const openHistory = async () => {
    const selections = await app
      .service(studyHistory)
      .loadHistory()
      .catch(() => undefined);
    // Undefined stands for a failed load. An empty history is an empty array, which passes this
    // test and shows the sheet with its own message.
    if (!selections) return showTimedMessage("Historique illisible. Aucune donnée existante n'a été remplacée.");
    const chosen = await navigator.show<DailySelection>(<HistorySheet selections={selections} />);
    // The question is asked only if there are choices to replace. Everything up to here leaves the
    // state untouched, so closing the sheet or refusing changes nothing.
    if (!chosen || (selection.value.size > 0 && !(await confirm(navigator, replacing)))) return;
    setDate(chosen.date);
    openSelection(selection, chosen.exercices);
    // Must come after openSelection: kept has to be the very object now in the selection, since
    // ChosenExercises compares the two by identity. Read earlier, it would mark the reopened
    // selection as unsaved.
    setKept(selection.value);
    showTimedMessage('Sélection retrouvée. Ouvrez Mes choix pour consulter tous les exercices.');
  };

  return (
    <Page
      header={
        <PageHeader
          showBack
          title="Études surveillées"
          subtitle={loaded ? `CM2 · ${loaded.exercises.length} exercices à choisir` : 'CM2'}
          illustration="illus_etudes.png"
          actions={
            <IconButton icon={History} label="Historique" onTap={loaded && !busy ? () => openHistory() : undefined} />
          }
        />
      }
    >
      {loaded ? (
        <>
          <LessonExercises collection={loaded} date={date} onDate={setDate} selection={selection} busy={busy} />
          <ChosenExercises
            {...{ date, selection, kept, begun, busy }}
            version={loaded.version}
            onKept={setKept}
            onBusy={setBusy}
          />
        </>
      ) : (
        <LoadingOrErrorPanel
          message={collection.failure && 'Impossible de charger les exercices.'}
          onRetry={collection.retry}
        />
      )}
    </Page>
  );
}

const replacing = {
  title: 'Ouvrir cette sélection ?',
  text: 'Les choix affichés seront remplacés par cette sélection enregistrée.',
  yes: 'Ouvrir',
  danger: true,
};
