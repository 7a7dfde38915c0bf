/*
 * Builds the page where a class gets its marks, listed by subject or by pupil. One `MarksEntry`
 * holds the grid, the cursor and the typed text; the page draws its `view` and sends choices back
 * as calls. The list and the panel need a grid with pupils and subjects; before there is a grid, a
 * panel shows loading or failure. A mark still typed on leaving is stored first, and the route
 * answers with `entry.changed`.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { evaluationLabel } from '../../../core/evaluations';
import { SegmentedChoice } from '../../../ui/choices/SegmentedChoice';
import { askToLeave } from '../../../ui/askToLeave';
import { useBackAnswer, useLeaveGuard, useNotifier, useRoute } from '../../../ui/navigator';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { ScreenHelpButton } from '../../help';
import { useNamesakes } from '../../pupils';
import { NoPupils, useClassLabel } from '../../schools';
import { ProvenanceBanner } from '../results/ProvenanceBanner';
import { PupilHeading, PupilsToMark, SubjectsToMark } from './EntryList';
import { EntryPanel } from './EntryPanel';
import { EntryProgress } from './EntryProgress';
import { EvaluationChoice } from './EvaluationChoice';
import { atSubject } from './grid';
import { MarksEntry, type EntryGiven } from './marksEntry';
import css from './MarksEntryScreen.module.css';
import { scrollToRow } from './scrollToRow';
import { SubjectChips } from './SubjectChips';
import { useKeyboard } from './useKeyboard';

const modes = [
  { value: 'matiere', label: 'Par matière' },
  { value: 'eleve', label: 'Par élève' },
] as const;
const help = [
  "Choisissez le mode : « Par matière » (toute la classe dans une matière, élève après élève) ou « Par élève » (toutes les matières d'un élève).",
  "Tapez la note puis « Suivant » : elle est enregistrée et l'élève (ou la matière) suivant s'affiche.",
  "« Passer » n'enregistre rien et avance (élève absent, copie manquante). « Effacer la note » retire une note saisie par erreur.",
  'Chaque note est limitée au barème de la matière. Moyennes et rangs sont calculés dans « Résultats des compositions ».',
];

/** The marks of a whole class in one evaluation, typed with one thumb. Answers whether any was changed. */
export default function MarksEntryScreen(given: EntryGiven) {
  const app = useApp();
  // Kept as long as the screen is mounted. `given` is read at the first render only, so another
  // evaluation is chosen through `entry` and not through new props.
  const [entry] = useState(() => new MarksEntry(app, given));
  // Before the first frame: the phone's store reads while the browser paints.
  useLayoutEffect(() => {
    // Not awaited: React takes what an effect returns as its clean-up, so the effect cannot be
    // async and must return the result of `awaitMarks` directly.
    void entry.load();
    return entry.awaitMarks();
  }, [entry]);
  const { evaluation, mode, months, grid, cursor, source, loading, failure } = useNotifier(entry.view);
  useBackAnswer(useNotifier(entry.changed));
  useKeyboard(entry);
  const classLabel = useClassLabel(given.schoolClass);
  const namesakes = useNamesakes(given.schoolClass.classId);

  const scroller = useRef<HTMLDivElement>(null);
  const choices = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Found in the page by its attribute, which works because effects run after the list has been
    // drawn with the new cursor.
    const row = scroller.current?.querySelector<HTMLElement>('[aria-current]');
    if (!cursor || !row) return;
    // Stands in until a first scroll has begun, so that `stop` can be called at any time.
    let stop = () => {};
    const bringIntoSight = () => {
      // Ends a scroll still under way, as when the phone is turned in the middle of one; two would
      // pull at the same scroller.
      stop();
      // Sticky choices cover the top of the scroller, so their height is kept free above the row;
      // otherwise the row could end up behind them. The style is read anew each time because it
      // may change with the orientation.
      const stays = getComputedStyle(choices.current!).position === 'sticky';
      stop = scrollToRow(scroller.current!, row, stays ? choices.current!.offsetHeight : 0);
    };
    bringIntoSight();
    const turned = matchMedia('(orientation: landscape)');
    turned.addEventListener('change', bringIntoSight);
    // Runs before the effect for the next cursor and on unmount, so a single listener and a single
    // scroll remain, both for the current row.
    return () => {
      turned.removeEventListener('change', bringIntoSight);
      stop();
    };
  }, [cursor]);

  // Both lists take the same props, so the mode only decides which one is drawn.
  const List = mode === 'matiere' ? PupilsToMark : SubjectsToMark;
  // Undefined while there is no grid, which is not the same as filled: the uses below therefore
  // test `grid` as well.
  const isEmpty = grid && (grid.pupils.length === 0 || grid.subjects.length === 0);
  return (
    <main className={css.screen}>
      <PageHeader
        showBack
        title="Saisie des notes"
        // On a low screen the choice of the evaluation is out of sight while marks are typed.
        subtitle={
          <>
            {`${classLabel} · `}
            <span className={css.evaluation}>{evaluationLabel(evaluation).replaceAll(' — ', '\u00A0—\u00A0')}</span>
          </>
        }
        actions={<ScreenHelpButton title="Saisie des notes" steps={help} />}
      />
      <div className={css.loading}>{loading && grid && <ProgressBar height={3} />}</div>
      <div className={css.scroller} ref={scroller}>
        <div className={css.notices}>{source && <ProvenanceBanner from={source} />}</div>
        <div className={css.choices} ref={choices}>
          <EvaluationChoice
            schoolClass={given.schoolClass}
            evaluation={evaluation}
            months={months}
            onChoose={(name) => entry.chooseEvaluation(name)}
          />
          <SegmentedChoice
            label="Mode de saisie"
            height={32}
            options={modes}
            value={mode}
            onChange={(chosen) => entry.setEntryMode(chosen)}
          />
          {grid && !isEmpty && mode === 'matiere' && (
            <SubjectChips
              grid={grid}
              current={cursor?.subject}
              onChoose={(subject) => entry.moveTo(atSubject(grid, subject))}
            />
          )}
          {grid && cursor && <EntryProgress grid={grid} mode={mode} cursor={cursor} />}
          {grid && cursor && mode === 'eleve' && (
            <PupilHeading {...{ grid, namesakes, cursor }} moveTo={entry.moveTo} />
          )}
        </div>
        {!grid && <LoadingOrErrorPanel message={loading ? undefined : failure} onRetry={() => void entry.load()} />}
        {grid?.pupils.length === 0 && <NoPupils classId={given.schoolClass.classId} onReturn={() => entry.load()} />}
        {grid?.subjects.length === 0 && <p className={css.empty}>Aucune matière pour ce niveau.</p>}
        {grid && !isEmpty && <List {...{ grid, namesakes, cursor }} typing={entry.typing} onChoose={entry.chooseRow} />}
      </div>
      {grid && !isEmpty && <EntryPanel entry={entry} />}
      <TypedMarkGuard entry={entry} />
    </main>
  );
}

/** The last mark, typed and not confirmed, is stored like those before. Apart, so that a key draws nothing else again. */
function TypedMarkGuard({ entry }: { entry: MarksEntry }) {
  const { navigator, id } = useRoute();
  // Active only while something is typed. The mark is stored first; the question comes only where
  // that did not work.
  useLeaveGuard(useNotifier(entry.typing.text) !== '', async () => {
    if (!(await entry.leave())) return askToLeave(navigator);
    // The answer is handed over again because storing may just have changed it. If the first mark
    // of the visit is stored by going back, the last render still knew `changed` as false, and the
    // caller would not learn of the mark.
    navigator.prepareLeave(id, { backAnswer: entry.changed.value });
    return true;
  });
  return null;
}
