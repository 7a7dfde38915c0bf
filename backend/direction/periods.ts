import { compensatedSum, reaches } from '../../src/features/marks/results/averages';
import { evaluationLabel, monthlyPrefix, schoolMonths } from '../../src/core/evaluations';
import type { AttachedClass } from './attachedClasses';
import { valueAt } from '../../src/core/valueAt';

/** The whole year, by its general average. */
export const annual = 'ANNUEL';
export const periodLabel = (type: string): string =>
  type === annual ? 'Résultats annuels (MGA)' : evaluationLabel(type);

/** Where compositions usually stand among the months. */
const before = {
  Décembre: ['Composition 1'],
  Février: ['Composition 2'],
  Avril: ['Composition 3', 'Examen blanc 1'],
  Juin: ['Examen blanc 2', 'Composition de passage'],
} satisfies Readonly<Record<string, readonly string[]>>;
const inOrder = schoolMonths.flatMap((month) => [...(valueAt(before, month) ?? []), monthlyPrefix + month]);

/** The evaluations in which one of the classes has marks, in the order of the year. */
export function enteredEvaluations(classes: readonly AttachedClass[]): string[] {
  const entered = new Set(
    classes.flatMap(({ calculator }) => calculator?.evaluation('Composition 1')?.evaluations_saisies ?? []),
  );
  return inOrder.filter((type) => entered.has(type));
}

export interface PupilAverage {
  readonly student_id: string;
  readonly sexe: string | null | undefined;
  readonly average: number;
}
/** The averages of a class in one period, and what they are out of; nothing where it has none. */
export function averagesOf({ calculator, pupils }: AttachedClass, type: string) {
  const year = type === annual ? calculator?.statistics() : undefined;
  const evaluation = type === annual ? undefined : calculator?.evaluation(type);
  const base = year?.base_moyenne ?? evaluation?.base_moyenne;
  if (!base) return undefined;
  const values = new Map<string, number | null | undefined>(
    year
      ? Object.entries(year.resultats_par_eleve).map(([id, { mga }]) => [id, mga.valeur])
      : evaluation!.eleves.map((pupil) => [pupil.student_id, pupil.moyenne.valeur]),
  );
  const averages = pupils.flatMap(({ student_id, sexe }): PupilAverage[] => {
    const average = values.get(student_id);
    return typeof average === 'number' ? [{ student_id, sexe, average }] : [];
  });
  return { base, averages };
}

/** From fewer pupils' figures their own marks could be found. */
export const fewest = 5;
export const tooFew = (count: number): boolean => count > 0 && count < fewest;

export function successOf(averages: readonly PupilAverage[], base: number): number | null {
  if (averages.length === 0) return null;
  return averages.filter(({ average }) => reaches(average, base / 2)).length / averages.length;
}
export const meanOf = (averages: readonly PupilAverage[]): number | null =>
  averages.length === 0 ? null : compensatedSum(averages.map(({ average }) => average)) / averages.length;

export const sortedPeriods = (types: readonly string[]) =>
  [...types, annual].map((type) => ({ type_evaluation: type, libelle: periodLabel(type) }));

/** As choices, of which the first is taken until another one is. */
export const newestFirst = (types: readonly string[]) => sortedPeriods(types.toReversed());
