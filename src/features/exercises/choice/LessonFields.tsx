/*
 * Draws the lower steps of the cascade in one card, each only while its list has entries. It keeps
 * no state: choices go up through pick, and the lists that come back decide which fields are shown
 * next. Choosing a sub-subject, for example, drops editions and lessons, so their fields disappear
 * until new lists arrive.
 */
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Stepper } from '../../../ui/choices/Stepper';
import { Select } from '../../../ui/fields/Select';
import type { Cascade, CascadeStep } from './cascade';
import css from './ExerciseBank.module.css';
import { LessonField } from './LessonField';

interface LessonFieldsProps extends Cascade {
  pick: (step: CascadeStep) => (value: string) => void;
  /** How many exercises are asked for. */
  count: number;
  /**
   * The count lives in the parent, which sends it along with the search; the stepper here holds it
   * between 1 and 20.
   */
  onCount: (count: number) => void;
}

/** From a discipline down to one of its lessons, as far as there is something to choose. */
export function LessonFields({ choices, lists, pick, count, onCount }: LessonFieldsProps) {
  // A list not fetched yet and one that came back empty are treated alike: neither gives a field.
  const { subSubjects = [], editions = [], lessons = [] } = lists;
  // Keeps an empty card off the page, as before a discipline is chosen.
  if (subSubjects.length + editions.length + lessons.length === 0) return null;
  return (
    <SurfaceCard>
      <div className={css.fields}>
        {subSubjects.length > 0 && (
          <Select
            label="Sous-matière"
            options={subSubjects.map(({ code, label }) => ({ value: code, label }))}
            value={choices.subSubject}
            onChange={pick('subSubject')}
            testId="sous_matiere_exercices"
          />
        )}
        {editions.length > 0 && (
          <Select
            label="Édition du manuel"
            options={editions.map((value) => ({ value, label: value }))}
            value={choices.edition}
            onChange={pick('edition')}
          />
        )}
        {lessons.length > 0 && <LessonField lessons={lessons} value={choices.lesson} onChange={pick('lesson')} />}
        {choices.lesson && (
          <div className={css.count}>
            <span className="emphasis">Nombre d'exercices</span>
            <Stepper label="Nombre d'exercices" least={1} most={20} value={count} onChange={onCount} />
          </div>
        )}
      </div>
    </SurfaceCard>
  );
}
