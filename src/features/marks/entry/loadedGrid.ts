/*
 * Turns the results of an evaluation into the grid that marks are typed in, and picks out the
 * monthly evaluations to offer.
 */
import { isMonthly } from '../../../core/evaluations';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { sexOf } from '../../pupils';
import type { EvaluationResults } from '../../../core/classResults';
import type { EntrySubject, Grid } from './grid';

/** The results of an evaluation as they are entered. Whatever an answer leaves out counts as empty. */
export function gridOf({ eleves = [], matieres = [], matieres_a_part = [] }: Partial<EvaluationResults>): Grid {
  const subjects: EntrySubject[] = matieres.map(({ discipline, bareme }) => ({ name: discipline, total: bareme }));
  // Each goes in at its rang in the list as it stands by then: X with rang 1 makes A, B into A, X,
  // B.
  for (const { discipline, bareme, rang } of matieres_a_part)
    subjects.splice(rang, 0, { name: discipline, total: bareme, isApart: true });
  // A note that is not a number is dropped, so its cell counts as unmarked; a 0 stays a mark.
  return {
    subjects,
    // as the marked papers lie: in the order of the class list
    pupils: sortPupilsByName(eleves).map((pupil) => ({
      id: pupil.student_id,
      name: `${pupil.nom.toUpperCase()} ${pupil.prenoms}`.trim(),
      sex: sexOf(pupil),
    })),
    marks: Object.fromEntries(
      eleves.map(({ student_id, notes }) => [
        student_id,
        Object.fromEntries(Object.entries(notes ?? {}).filter(([, mark]) => typeof mark === 'number')),
      ]),
    ),
    formerTotals: Object.fromEntries(
      eleves.flatMap(({ student_id, anciens_baremes }) => (anciens_baremes ? [[student_id, anciens_baremes]] : [])),
    ),
  };
}

/**
 * The flag or the name is enough. Where this is empty, MarksEntry keeps the months it had.
 */
export const monthsOf = ({ evaluations_disponibles = [] }: Partial<EvaluationResults>): readonly string[] =>
  evaluations_disponibles
    .filter(({ type_evaluation, mensuelle }) => mensuelle || isMonthly(type_evaluation))
    .map(({ type_evaluation }) => type_evaluation);
