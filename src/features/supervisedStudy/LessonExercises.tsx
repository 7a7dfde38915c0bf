/*
 * Narrows the collection from week and discipline to one lesson, then shows that lesson's
 * exercises to tick. The path to the lesson is local state, while the date and the selection
 * belong to the parent, so changing lesson leaves the choices alone. Each step clears those that
 * depend on it, which keeps a lesson from staying open under another week or discipline.
 */
import { useState } from 'react';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { counted } from '../../core/numbers';
import { plannedDays } from '../../core/schoolYears';
import { SectionCard } from '../../ui/cards/SectionCard';
import { DateField } from '../../ui/dates/DateField';
import { Select } from '../../ui/fields/Select';
import { useNotifier } from '../../ui/navigator';
import { useWeekToPlan } from '../calendar';
import { ExerciseCard } from './ExerciseCard';
import css from './SupervisedStudy.module.css';
import type { StudyCollection } from './studyCollection';
import { toggleExercise, type StudySelection } from './useStudySelection';

interface LessonExercisesProps {
  collection: StudyCollection;
  date: Day;
  onDate: (date: Day) => void;
  selection: StudySelection;
  busy: boolean;
}
/**
 * Both the last week offered and the cap on the suggested one, so that the suggestion is always
 * found among the options.
 */
const lastWeek = 30;
/**
 * The index starts at 0 and the weeks at 1: index 0 gives "Semaine 1" and index 29 gives "Semaine
 * 30".
 */
const weeks = Array.from({ length: lastWeek }, (_, index) => ({ value: index + 1, label: `Semaine ${index + 1}` }));

/** From a week and a discipline to a lesson, and its exercises to tick. */
export function LessonExercises({ collection, date, onDate, selection, busy }: LessonExercisesProps) {
  const today = useApp().platform.clock.today();
  // With no week to plan this is 1, and a later week is held at the last: 34 becomes 30, while 12
  // stays 12.
  const thisWeek = Math.min(useWeekToPlan() ?? 1, lastWeek);
  // Replaced as a whole, never merged by itself. Choosing a week stores the week alone and so
  // drops discipline and lesson; choosing a discipline writes the week again but drops the lesson;
  // choosing a lesson spreads the rest to keep it.
  const [place, setPlace] = useState<{ week?: number; discipline?: string; lessonId?: string }>({});
  // The suggested week applies only until one is stored. Choosing a discipline stores the week
  // then in view, so it no longer follows the suggestion.
  const { week = thisWeek, discipline, lessonId } = place;
  // The Set removes repeats and keeps the order in which the disciplines first appear in the
  // collection.
  const disciplines = [...new Set(collection.lessons.map((lesson) => lesson.discipline))];
  // Empty until a discipline is chosen, since no lesson matches an undefined one. The notice about
  // a week without lessons therefore also tests for a discipline.
  const lessons = collection.lessons.filter((lesson) => lesson.semaine === week && lesson.discipline === discipline);
  return (
    <>
      <SectionCard
        title="Choisir la leçon"
        subtitle="Les exercices choisis restent dans votre sélection quand vous changez de leçon."
      >
        <div className={css.fields}>
          <DateField
            label="Date"
            {...plannedDays(today, date)}
            initial={date}
            today={today}
            value={date}
            onChange={onDate}
            disabled={busy}
          />
          <Select
            label="Semaine de progression"
            options={weeks}
            value={week}
            onChange={(chosen) => setPlace({ week: chosen })}
            disabled={busy}
            testId="semaine_etude"
          />
          <Select
            label="Discipline"
            options={disciplines.map((name) => ({ value: name, label: name }))}
            value={discipline}
            onChange={(chosen) => setPlace({ week, discipline: chosen })}
            disabled={busy}
            testId="discipline_etude"
          />
          <Select
            label="Leçon"
            options={lessons.map(({ id, intitule }) => ({ value: id, label: intitule }))}
            value={lessonId}
            onChange={(chosen) => setPlace({ ...place, lessonId: chosen })}
            disabled={busy}
            testId="lecon_etude"
          />
        </div>
        {discipline && lessons.length === 0 && (
          <p className="body-text">Aucune leçon prévue pour cette discipline cette semaine.</p>
        )}
      </SectionCard>
      {lessonId && <ExerciseList key={lessonId} {...{ collection, lessonId, selection, busy }} />}
    </>
  );
}

interface ExerciseListProps {
  collection: StudyCollection;
  lessonId: string;
  selection: StudySelection;
  busy: boolean;
}
/**
 * Mounted with the lesson's id as its key, so another lesson starts a fresh list. Where an
 * exercise is already chosen, the card shows the selection's own version rather than the
 * collection's, so one reopened from the history appears as it was saved.
 */
function ExerciseList({ collection, lessonId, selection, busy }: ExerciseListProps) {
  // Holds choices from other lessons too, so it is asked by exercise id and not counted here.
  const chosen = useNotifier(selection);
  const exercises = collection.exercises.filter((exercise) => exercise.lecon_id === lessonId);
  return (
    <section className={css.exercises}>
      <h2 className="title">{counted(exercises.length, 'exercice')} pour cette leçon</h2>
      {exercises.length === 0 && (
        <p className="body-text">
          Aucun exercice disponible pour cette leçon. Vous pouvez choisir une leçon d'une semaine antérieure.
        </p>
      )}
      {exercises.map((exercise) => (
        <ExerciseCard
          key={exercise.id}
          exercise={chosen.get(exercise.id) ?? exercise}
          chosen={chosen.has(exercise.id)}
          disabled={busy}
          onToggle={() => toggleExercise(selection, exercise)}
        />
      ))}
    </section>
  );
}
