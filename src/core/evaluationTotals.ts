import type { MarksBySubject } from './classResults';
import {
  compositionNamesForLevel,
  evaluationNamesForLevel,
  isMonthly,
  subjectTotalsFor,
  type CustomTotals,
  type SubjectTotals,
} from './evaluations';
import { valueAt } from './valueAt';

/** What a class has marked in an evaluation: how many marks a subject has on each total. */
export interface MarksOnTotal {
  readonly discipline: string;
  readonly bareme: number;
  readonly count: number;
}
export interface MarkedClass {
  readonly level: string | null | undefined;
  readonly custom?: CustomTotals | null | undefined;
  readonly pupils: number;
  /** The evaluations that have marks. */
  readonly entered: ReadonlySet<string>;
}
export interface EvaluationTotals {
  /** Subject → total on which the class is marked in this evaluation. */
  readonly totals: SubjectTotals;
  /** Subjects of the class that were no part of it. */
  readonly apart: SubjectTotals;
}

/**
 * Out of what an evaluation is marked. A class may change its subjects and totals during the year: what it has marked
 * stays as it was marked, also for a pupil who writes later and in a subject that was taken out since, and an evaluation to
 * come goes by the present ones. Nothing outside CP1 to CM2.
 */
export function evaluationTotals(
  { level, custom, pupils, entered }: MarkedClass,
  evaluation: string,
  marks: readonly MarksOnTotal[],
): EvaluationTotals | undefined {
  const ofClass = subjectTotalsFor(level, evaluation, custom);
  if (!ofClass) return undefined;
  const isOver = isFollowed(level!, evaluation, entered);
  const totals: Record<string, number> = {};
  const apart: Record<string, number> = {};
  const isMarked = marks.some(({ discipline }) => Object.hasOwn(ofClass, discipline));
  for (const subject of new Set([...Object.keys(ofClass), ...marks.map(({ discipline }) => discipline)])) {
    const counts = new Map<number, number>();
    for (const { discipline, bareme, count } of marks)
      if (discipline === subject) counts.set(bareme, (counts.get(bareme) ?? 0) + count);
    const present = valueAt(ofClass, subject);
    const [usual = present!, most = 0] = [...counts].toSorted(([, one], [, other]) => other - one)[0] ?? [];
    // A total that is found wrong after the first papers can still be put right for the others.
    const isSettled = isOver || most > pupils / 2;
    if (present === undefined) {
      // a few marks under a wrong subject went with it
      if (most > pupils / 2) totals[subject] = usual;
    } else if (isOver && isMarked && counts.size === 0) apart[subject] = present;
    else totals[subject] = isSettled ? usual : present;
  }
  return { totals, apart };
}

/** Papers with marks above a total were not marked on it; a single one may be a slip. */
export const canBeOn = (total: number, marks: readonly number[]): boolean =>
  marks.filter((mark) => mark <= total).length >= marks.length * 0.9;

/** The subjects in which anybody of a class was marked. */
export const subjectsMarked = (pupils: readonly MarksBySubject[]): ReadonlySet<string> =>
  new Set(pupils.flatMap((marks) => Object.keys(marks)));

/** Whether a mark can still be expected for a pupil: not in a subject in which nobody was marked. */
export const lacksMark = (own: MarksBySubject, marked: ReadonlySet<string>): boolean =>
  [...marked].some((subject) => !Object.hasOwn(own, subject));

/** Whether a later evaluation of its kind has marks. */
function isFollowed(level: string, evaluation: string, entered: ReadonlySet<string>): boolean {
  const names = isMonthly(evaluation)
    ? evaluationNamesForLevel(level).filter(isMonthly)
    : compositionNamesForLevel(level);
  return names.slice(names.indexOf(evaluation) + 1).some((name) => entered.has(name));
}
