import {
  averageBase,
  compositionNamesForLevel,
  type CustomTotals,
  type SubjectTotals,
} from '../../../core/evaluations';
import { isPreparatoryLevel } from '../../../core/levels';
import type { AnnualSummary, Average, EvaluationAverage, Mark, MarksBySubject, Rank } from '../../../core/classResults';

/** The rules of a class: its level, what it changed of them, and on what it was marked in an evaluation. */
export interface ClassRules {
  readonly level: string;
  readonly custom: CustomTotals | null | undefined;
  readonly totalsIn: (evaluation: string) => SubjectTotals;
}

/** Neumaier's sum: thousands of halves and quarters add up without drift. */
export function compensatedSum(values: Iterable<number>): number {
  let sum = 0;
  let lost = 0;
  for (const value of values) {
    const next = sum + value;
    lost += Math.abs(sum) >= Math.abs(value) ? sum - next + value : value - next + sum;
    sum = next;
  }
  return sum + lost;
}

export const mean = (values: readonly number[]): number | null =>
  values.length > 0 ? compensatedSum(values) / values.length : null;

type Entered = Mark & { readonly note_obtenue: number };
const enteredIn = (marks: readonly Mark[], scheme: SubjectTotals, evaluation: string) =>
  marks.filter(
    (mark): mark is Entered =>
      mark.type_evaluation === evaluation && mark.note_obtenue !== null && Object.hasOwn(scheme, mark.discipline),
  );

/** The average over the marks entered, on the class's base. Nothing is rounded before it is shown. */
export function pupilEvaluationResult(
  marks: readonly Mark[],
  rules: ClassRules,
  evaluation: string,
): EvaluationAverage {
  const scheme = rules.totalsIn(evaluation);
  const bareme_complet = compensatedSum(Object.values(scheme));
  const entered = enteredIn(marks, scheme, evaluation);
  if (entered.length === 0)
    return { valeur: null, statut: 'NON_CALCULABLE', total_points: null, total_bareme: null, bareme_complet };
  const total_points = compensatedSum(entered.map((mark) => mark.note_obtenue));
  const total_bareme = compensatedSum(entered.map((mark) => mark.bareme));
  const base = averageBase(rules.level, rules.custom);
  // At CP each subject counts once, whatever its total.
  const eachOnce = isPreparatoryLevel(rules.level) && new Set(entered.map((mark) => mark.bareme)).size > 1;
  const valeur = eachOnce
    ? (compensatedSum(entered.map((mark) => mark.note_obtenue / mark.bareme)) / entered.length) * base
    : total_bareme === 0
      ? null
      : (total_points / total_bareme) * base;
  const complete = new Set(entered.map((mark) => mark.discipline)).size === Object.keys(scheme).length;
  return { valeur, statut: complete ? 'COMPLETE' : 'PARTIELLE', total_points, total_bareme, bareme_complet };
}

function combineResults(results: readonly Average[]): Average {
  const valeur = mean(results.flatMap((result) => result.valeur ?? []));
  if (valeur === null) return { valeur, statut: 'NON_CALCULABLE' };
  const complete = results.every((result) => result.valeur !== null && result.statut === 'COMPLETE');
  return { valeur, statut: complete ? 'COMPLETE' : 'PARTIELLE' };
}

/** The year of one pupil, or of a whole class taken as one. Monthly compositions never count in it. */
export const pupilAnnualSummary = (marks: readonly Mark[], rules: ClassRules): AnnualSummary =>
  annualSummaryOf(rules.level, (name) => pupilEvaluationResult(marks, rules, name));

export function annualSummaryOf(level: string, resultIn: (composition: string) => EvaluationAverage): AnnualSummary {
  const names = compositionNamesForLevel(level);
  const results = names.map(resultIn);
  const evaluations = Object.fromEntries(names.map((name, index) => [name, results[index]!]));
  if (level === 'CM2') {
    const moyenne_compositions = combineResults(results.slice(0, 2));
    const moyenne_examens_blancs = combineResults(results.slice(2));
    const mga = annual(moyenne_compositions, moyenne_examens_blancs, (ordinary, mock) => (ordinary + mock * 2) / 3);
    return { moyenne_compositions, moyenne_examens_blancs, mga, evaluations };
  }
  const moyenne_compositions = combineResults(results.slice(0, 3));
  const moyenne_passage = results[3]!;
  const mga = annual(moyenne_compositions, moyenne_passage, (_, passage) => {
    const ordinary = results.slice(0, 3).flatMap(({ valeur }) => (valeur === null ? [] : [valeur]));
    return compensatedSum([...ordinary, passage * 2]) / (ordinary.length + 2);
  });
  return { moyenne_compositions, moyenne_passage, mga, evaluations };
}

/**
 * The averages of a class over the year, each the mean of its pupils' averages. Those of `evaluations` may have been made
 * from all marks taken together, where a pupil with more marks weighs more.
 */
export const classAverages = (
  evaluations: AnnualSummary['evaluations'],
  pupils: readonly AnnualSummary[],
): AnnualSummary['evaluations'] =>
  Object.fromEntries(
    Object.entries(evaluations).map(([name, ofClass]) => [
      name,
      { ...ofClass, valeur: mean(pupils.flatMap((pupil) => pupil.evaluations[name]?.valeur ?? [])) },
    ]),
  );

function annual(first: Average, second: Average, mean: (first: number, second: number) => number): Average {
  if (first.valeur === null || second.valeur === null) return { valeur: null, statut: 'NON_CALCULABLE' };
  const complete = first.statut === 'COMPLETE' && second.statut === 'COMPLETE';
  return { valeur: mean(first.valeur, second.valeur), statut: complete ? 'COMPLETE' : 'PARTIELLE' };
}

/** Equal results may differ in the last binary digit of their sums: two pupils must tie all the same. */
const tolerance = 1e-9;
export const reaches = (value: number, threshold: number): boolean => value >= threshold - tolerance;

/** Ties share a rank and the next one is skipped: 15, 15, 12 give 1, 1, 3. */
export function rankByValue(values: ReadonlyMap<string, number | null>): ReadonlyMap<string, Rank> {
  const ranked = [...values].filter((entry): entry is [string, number] => entry[1] !== null);
  ranked.sort(([, a], [, b]) => b - a);
  const ranks = new Map<string, Rank>();
  let rang = 1;
  ranked.forEach(([id, value], index) => {
    if (index > 0 && !reaches(value, ranked[index - 1]![1])) rang = index + 1;
    ranks.set(id, { rang, effectif_classe: ranked.length });
  });
  return ranks;
}

const mentions = [
  [16, 'Très bien'],
  [14, 'Bien'],
  [12, 'Assez bien'],
  [10, 'Passable'],
] as const;
export function mentionFor(average: number | null, { level, custom }: ClassRules): string | null {
  if (average === null) return null;
  const base = averageBase(level, custom);
  return mentions.find(([threshold]) => reaches(average, (threshold * base) / 20))?.[1] ?? 'Insuffisant';
}

/** The totals of the marks that stand on another one than those of the class. */
export function formerTotals(marks: readonly Mark[], rules: ClassRules, evaluation: string): MarksBySubject {
  const scheme = rules.totalsIn(evaluation);
  const former = enteredIn(marks, scheme, evaluation).filter(({ discipline, bareme }) => bareme !== scheme[discipline]);
  return Object.fromEntries(former.map(({ discipline, bareme }) => [discipline, bareme]));
}

export function marksBySubject(marks: readonly Mark[], rules: ClassRules, evaluation: string): MarksBySubject {
  const scheme = rules.totalsIn(evaluation);
  return Object.fromEntries(
    enteredIn(marks, scheme, evaluation).map((mark) => [mark.discipline, mark.note_obtenue] as const),
  );
}
