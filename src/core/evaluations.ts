import { AppError } from './errors';
import { isKindergartenLevel, isPreparatoryLevel, isPrimaryLevel, type PrimaryLevel } from './levels';
import { everyObject, valueAt } from './valueAt';

/** Subject → total on which it is marked, in the order in which subjects are shown. */
export type SubjectTotals = Readonly<Record<string, number>>;

/** What a class changed of its level's rules, as its record holds it (`baremes_personnalises`). */
export interface CustomTotals {
  readonly compositions?: SubjectTotals;
  readonly mensuelles?: SubjectTotals;
  readonly base_moyenne?: number | null;
}

/** Whether anything in them differs from the level; a class that went back to it keeps an empty choice of the base. */
export const hasOwnTotals = (custom: CustomTotals | null | undefined): boolean =>
  Object.values(custom ?? {}).some((changed) => changed !== null);

export const monthlyPrefix = 'Composition mensuelle - ';
export const schoolMonths = [
  'Octobre',
  'Novembre',
  'Décembre',
  'Janvier',
  'Février',
  'Mars',
  'Avril',
  'Mai',
  'Juin',
] as const;
export type SchoolMonth = (typeof schoolMonths)[number];

const compositions = ['Composition 1', 'Composition 2', 'Composition 3', 'Composition de passage'];
const compositionsOfCm2 = ['Composition 1', 'Composition 2', 'Examen blanc 1', 'Examen blanc 2'];
/** What counts in the year, of whatever level. */
export const compositionNames: readonly string[] = [...new Set([...compositions, ...compositionsOfCm2])];

const upperTotals = { 'Exploitation de texte': 50, 'Eveil au milieu': 50, Dictee: 20, Mathematiques: 50 };
const compositionTotals: Readonly<Record<PrimaryLevel, SubjectTotals>> = {
  CP1: { 'Expression ecrite': 10, Ecriture: 10, Dictee: 10, Orthographe: 10, Lecture: 10, AEC: 10, EDHC: 10 },
  CP2: {
    'Expression ecrite': 10,
    Ecriture: 10,
    Orthographe: 10,
    Lecture: 10,
    EDHC: 10,
    Mathematiques: 10,
    Dessin: 10,
    'Poesie/Chant': 10,
    Copie: 10,
    Dictee: 10,
  },
  CE1: { 'Exploitation de texte': 40, 'Eveil au milieu': 40, Dictee: 10, Lecture: 10, Mathematiques: 40 },
  CE2: upperTotals,
  CM1: upperTotals,
  CM2: upperTotals,
};
/** Levels whose monthly compositions have subjects and totals of their own. */
export const monthlyTotals = {
  CE1: { 'Exploitation de texte': 30, 'Eveil au milieu': 30, Dictee: 10, Mathematiques: 30 },
} satisfies Readonly<Partial<Record<string, SubjectTotals>>>;
const octoberOfCp1: SubjectTotals = {
  Graphisme: 10,
  'Expression ecrite': 10,
  Ecriture: 10,
  Orthographe: 10,
  Lecture: 10,
  AEC: 10,
  EDHC: 10,
};

export const isMonthly = (evaluation: string): boolean => evaluation.startsWith(monthlyPrefix);

export function compositionNamesForLevel(level: string): readonly string[] {
  if (isKindergartenLevel(level)) return [];
  return level === 'CM2' ? compositionsOfCm2 : compositions;
}

export const evaluationNamesForLevel = (level: string): readonly string[] => [
  ...compositionNamesForLevel(level),
  ...schoolMonths.map((month) => monthlyPrefix + month),
];

export function monthOfEvaluation(evaluation: string): SchoolMonth | undefined {
  return isMonthly(evaluation)
    ? schoolMonths.find((month) => month === evaluation.slice(monthlyPrefix.length))
    : undefined;
}

export function evaluationLabel(evaluation: string): string {
  const month = monthOfEvaluation(evaluation);
  return month ? `Composition mensuelle — ${month}` : evaluation;
}

/** `Compo. 1`, `Passage`, `Examen` above `blanc 1`: for narrow buttons and columns. */
export const narrowEvaluationLabel = (evaluation: string): string =>
  evaluation === 'Composition de passage'
    ? 'Passage'
    : evaluation.replaceAll('Composition', 'Compo.').replace('Examen ', 'Examen\n');

export interface AvailableEvaluation {
  readonly type_evaluation: string;
  readonly libelle: string;
  readonly mensuelle: boolean;
}
export const availableEvaluations = (level: string): readonly AvailableEvaluation[] =>
  evaluationNamesForLevel(level).map((name) => ({
    type_evaluation: name,
    libelle: evaluationLabel(name),
    mensuelle: isMonthly(name),
  }));

/** The month of the school year that is under way; October in the long holidays. */
export function currentMonthName(today: string): SchoolMonth {
  const month = Number(today.slice(5, 7));
  return schoolMonths[month >= 10 ? month - 10 : month + 2] ?? 'Octobre';
}

const filled = (totals: unknown): SubjectTotals | undefined => {
  if (typeof totals !== 'object' || totals === null || Array.isArray(totals)) return undefined;
  const entries = Object.entries(totals)
    .filter(([subject]) => !(subject in everyObject)) // marks stand under the names of their subjects
    .map(([subject, total]) => [subject, Number(total)] as const);
  return entries.length > 0 ? Object.fromEntries(entries) : undefined;
};

/** Subjects and totals of an evaluation; nothing outside CP1 to CM2. */
export function subjectTotalsFor(
  level: string | undefined | null,
  evaluation: string,
  custom?: CustomTotals | null,
): SubjectTotals | undefined {
  if (!isPrimaryLevel(level)) return undefined;
  const monthly = isMonthly(evaluation);
  const ownMonthly = valueAt(monthlyTotals, level);
  const changed = monthly
    ? (filled(custom?.mensuelles) ?? (ownMonthly ? undefined : filled(custom?.compositions)))
    : filled(custom?.compositions);
  if (level === 'CP1' && monthOfEvaluation(evaluation) === 'Octobre') return october(changed);
  return changed ?? (monthly && ownMonthly ? ownMonthly : compositionTotals[level]);
}

/**
 * October of CP1 has subjects of its own. A class that changes its list changes here only what it changed there: a
 * total, a subject taken out, a subject added; or the marks already given in Graphisme would stop counting.
 */
function october(changed: SubjectTotals | undefined): SubjectTotals {
  if (!changed) return octoberOfCp1;
  const usual = compositionTotals.CP1;
  return Object.fromEntries([
    ...Object.entries(octoberOfCp1)
      .filter(([subject]) => Object.hasOwn(changed, subject) || !Object.hasOwn(usual, subject))
      .map(([subject, total]) => [subject, changed[subject] ?? total]),
    ...Object.entries(changed).filter(
      ([subject]) => !Object.hasOwn(usual, subject) && !Object.hasOwn(octoberOfCp1, subject),
    ),
  ]);
}

export const defaultAveragingBase = (level: string | undefined | null): 10 | 20 =>
  isPreparatoryLevel(level) ? 10 : 20;

/** Averages are out of 10 or out of 20. */
export function averageBase(level: string | undefined | null, custom?: CustomTotals | null): 10 | 20 {
  if (isKindergartenLevel(level)) throw new AppError('Pas de moyenne numérique au préscolaire.');
  const chosen = custom?.base_moyenne;
  return chosen === 10 || chosen === 20 ? chosen : defaultAveragingBase(level);
}

/** The periods that a director's answer offers, as pairs of type and label. */
export function evaluationPeriods(list: readonly unknown[]): readonly (readonly [type: string, label: string])[] {
  const periods = list
    .filter((item): item is Record<string, unknown> => typeof item === 'object' && item !== null)
    .map((item) => [String(item['type_evaluation']), String(item['libelle'])] as const);
  return periods.length > 0 ? periods : [['ANNUEL', 'Résultats annuels (MGA)']];
}

const displayNames = {
  'Expression ecrite': 'Expression écrite',
  Ecriture: 'Écriture',
  'Eveil au milieu': 'Éveil au milieu',
  Dictee: 'Dictée',
  Mathematiques: 'Mathématiques',
  'Poesie/Chant': 'Poésie/Chant',
  'Histoire-Geographie': 'Histoire-Géographie',
} satisfies Readonly<Record<string, string>>;
/** Marks are stored under unaccented names; this is how they are shown. */
export const subjectDisplayName = (subject: string): string => valueAt(displayNames, subject) ?? subject;
