/*
 * Lists the exercises found for a lesson, with actions to export them, replace them by others and
 * show their answers. `useFoundExercises` owns the list, and this screen adds two states: which
 * answers are open and whether an export is running. Open answers are tied to the list they were
 * opened in, so a new list needs no reset.
 */
import { Eye, EyeOff, FileText, FileType2, RefreshCw, Share2 } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { counted } from '../../../core/numbers';
import { useRoute } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { FoundExercises } from '../bankExercise';
import type { ExerciseBankQuery } from '../exerciseRequests';
import { ExerciseCard } from './ExerciseCard';
import { openExerciseExport, shareExerciseExport } from './exports';
import css from './ExerciseResults.module.css';
import { useFoundExercises } from './useFoundExercises';

/** The exercises that were found for a lesson, to read and to print. */
export default function ExerciseResultsScreen({ query, first }: { query: ExerciseBankQuery; first: FoundExercises }) {
  const app = useApp();
  const route = useRoute();
  const { exercises, available, loading, loadMoreExercises } = useFoundExercises(query, first);
  // Holds the list itself beside the ids, for the comparison below. A failed attempt to get others
  // leaves the list as it was, and with it the open answers.
  const [answered, setAnswered] = useState<{ of: typeof exercises; ids: ReadonlySet<string> }>();
  const [exporting, setExporting] = useState(false);
  // further exercises come with their answers hidden
  const open = answered?.of === exercises ? answered.ids : new Set<string>();
  // The length is checked because `every` is true for an empty list, which would offer to hide
  // answers that are not there.
  const allOpen = exercises.length > 0 && exercises.every(({ id }) => open.has(id));
  // Always a new set tied to the current list, as changing the old set in place would cause no
  // render.
  const setOpen = (ids: Iterable<string>) => setAnswered({ of: exercises, ids: new Set(ids) });
  // Takes an open id out or adds a closed one: with a and b open, toggling a leaves b.
  const toggle = (id: string) => setOpen(open.has(id) ? [...open].filter((other) => other !== id) : [...open, id]);

  // Wraps an export for a button. While one runs, or with nothing to export, it gives undefined in
  // place of a handler, and this holds for Word, PDF and sharing alike, so one export runs at a
  // time.
  const exported = (work: () => Promise<void>) =>
    exporting || exercises.length === 0
      ? undefined
      : () => {
          setExporting(true);
          // `finally` frees the buttons after a failure too; the failure itself passes on to
          // whoever called the handler.
          return work().finally(() => setExporting(false));
        };
  // In the order shown. Exports send these ids, so a sheet holds what is on the screen and not a
  // new selection.
  const ids = exercises.map(({ id }) => id);
  const { level, lesson = '' } = query.choices;

  // The content key changes with the ids. Other exercises are offered only while the bank has more
  // than are shown: 5 of 5 leaves the button without a handler. Each card's `textAbove` looks only
  // at the exercises before it, so the first one with a given text shows it in full.
  return (
    <Page contentKey={ids.join()} header={<PageHeader showBack title="Exercices" />}>
      <p className="emphasis">
        {[level, query.label, frenchSpaces(lesson)].join(' · ')}
        <br />
        {counted(exercises.length, 'exercice affiché')} sur {available} dans la banque pour cette leçon
      </p>
      <div className={css.actions}>
        <TextButton
          look="filled"
          icon={FileType2}
          label="Word"
          onTap={exported(() => openExerciseExport(app, route, { query, ids, format: 'DOCX' }))}
        />
        <TextButton
          look="filled"
          icon={FileText}
          label="PDF"
          onTap={exported(() => openExerciseExport(app, route, { query, ids, format: 'PDF' }))}
        />
        <TextButton
          look="outlined"
          icon={Share2}
          label="Partager"
          onTap={exported(() => shareExerciseExport(app, route, { query, ids }))}
        />
        <TextButton
          look="outlined"
          icon={RefreshCw}
          label="Autres exercices"
          onTap={loading || exercises.length >= available ? undefined : loadMoreExercises}
        />
        <TextButton
          look="outlined"
          icon={allOpen ? EyeOff : Eye}
          label={allOpen ? 'Masquer les corrigés' : 'Voir les corrigés'}
          onTap={() => setOpen(allOpen ? [] : ids)}
        />
      </div>
      {(loading || exporting) && <ProgressBar />}
      {exercises.map((exercise, index) => (
        <ExerciseCard
          key={exercise.id}
          exercise={exercise}
          number={index + 1}
          textAbove={exercises.slice(0, index).some(({ texte }) => texte && texte.id === exercise.texte?.id)}
          answered={open.has(exercise.id)}
          onToggle={() => toggle(exercise.id)}
        />
      ))}
    </Page>
  );
}
