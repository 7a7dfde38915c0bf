import { compositionNamesForLevel, isMonthly, subjectTotalsFor } from '../../core/evaluations';
import type { AnnualSummary, EvaluationResults, Rank, SubjectTotal, Transcript } from '../../core/classResults';

/** Two decimals and a point, rounded half up on the number as it is written: 0.125 gives `0.13`. */
function formatTwoDecimals(value: number): string {
  if (!Number.isFinite(value)) return String(value);
  const [whole = '', fraction = ''] = plainText(Math.abs(value)).split('.');
  const digits = fraction.padEnd(3, '0');
  const hundredths = BigInt(whole + digits.slice(0, 2)) + (digits[2]! >= '5' ? 1n : 0n);
  const text = String(hundredths).padStart(3, '0');
  return `${value < 0 && hundredths > 0n ? '-' : ''}${text.slice(0, -2)}.${text.slice(-2)}`;
}
const plainText = (value: number) => {
  // 81 points of 160 are 10.125 of 20, which a division and a multiplication may leave at 10.124999999999998
  const text = String(value < 1e9 ? Number(value.toFixed(9)) : value);
  if (!text.includes('e')) return text;
  return value < 1 ? '0' : String(BigInt(value));
};

/** An average: `12,50`. */
export const formatDecimalComma = (value: unknown, absent = '-'): string =>
  typeof value === 'number' ? formatTwoDecimals(value).replace('.', ',') : absent;

/** A mark or a total: `15`, `12,5`. */
export const formatMarkShort = (value: number | null | undefined, absent = '-'): string => {
  if (typeof value !== 'number') return absent;
  return Number.isInteger(value) ? String(value) : value.toFixed(1).replace('.', ',');
};

/** Below a heading that tells the total: `8`; `8/10` where a mark was given on another one, or where marks are missing. */
export const markBelow = (
  total: number,
  mark: number | null | undefined,
  given: number | null | undefined,
  absent?: string,
): string =>
  formatMarkShort(mark, absent) +
  (typeof mark === 'number' && typeof given === 'number' && given !== total ? `/${formatMarkShort(given)}` : '');

/** The sum of what the columns of a class's table are out of. */
export const totalOfSubjects = (subjects: readonly SubjectTotal[]): number =>
  subjects.reduce((sum, { bareme }) => sum + bareme, 0);

type Sex = string | null | undefined;

/** `1re`, `1er`, `3e`; screens write the last with a raised letter. */
export const rankWords = (rank: number, sex: Sex, ending: 'e' | 'ᵉ' = 'e'): string =>
  rank === 1 ? (sex === 'F' ? '1re' : '1er') : `${rank}${ending}`;

/** `3e / 45` */
export const rankText = (entry: Rank | null | undefined, sex: Sex): string =>
  entry ? `${rankWords(entry.rang, sex)} / ${entry.effectif_classe}` : 'Non classé';

/** The rank of the year, which there is only once the year has an average. */
export const rankOrYearEnd = (entry: Rank | null | undefined, average: number | null | undefined, sex: Sex): string =>
  entry || typeof average === 'number' ? rankText(entry, sex) : "En fin d'année";

/** The mock examinations, or the last composition: without them the year has no average. */
export const finalsOf = ({ moyenne_examens_blancs }: AnnualSummary): number => (moyenne_examens_blancs ? 2 : 1);

/** Why a pupil has no rank though the others have theirs; nothing where it may still come. */
export function notRanked({ resultats, notes_manquantes = [], eleve }: Transcript, level: string): string | undefined {
  const finals = compositionNamesForLevel(level).slice(-finalsOf(resultats));
  const isMissed = finals.every(
    (name) => notes_manquantes.includes(name) && typeof resultats.evaluations[name]?.valeur !== 'number',
  );
  if (typeof resultats.mga?.valeur === 'number' || !isMissed) return undefined;
  return `Non classé${eleve.sexe === 'F' ? 'e' : ''} : sans ${finals.length > 1 ? 'examen blanc' : 'composition de passage'}`;
}

/** The compositions that a class has gone past: nobody has marks there, and a later one has some. */
export function passedOver(evaluations: readonly string[], isMarked: (name: string) => boolean): readonly string[] {
  const last = evaluations.findLastIndex(isMarked);
  return evaluations.filter((name, index) => index < last && !isMarked(name));
}

/** What an average is made without; nothing where it lacks nothing. */
export function averageMade(without: readonly string[], { isIncomplete = false } = {}): string | undefined {
  const gaps = [
    ...without.map((name) => `sans ${name.startsWith('Examen') ? "l'" : 'la '}${name}`),
    ...(isIncomplete ? ['sur des notes incomplètes : certaines matières ne sont pas encore saisies'] : []),
  ];
  return gaps.length > 0 ? `Moyenne calculée ${gaps.join(' et ')}.` : undefined;
}

/** `3e/45`, for a narrow cell. */
export const shortRankText = (entry: Rank | null | undefined, sex: Sex): string =>
  typeof entry?.rang === 'number' ? `${rankWords(entry.rang, sex)}/${entry.effectif_classe}` : '-';

type Titled = Partial<Pick<EvaluationResults, 'libelle' | 'mensuelle' | 'type_evaluation'>> & {
  readonly mois?: string;
};
export const isMonthlyComposition = (results: Titled): boolean =>
  results.mensuelle === true || 'mois' in results || isMonthly(results.type_evaluation ?? '');

export const compositionTitle = ({ libelle, mois }: Titled): string =>
  libelle ?? `Composition mensuelle — ${mois ?? ''}`;

/** The subjects of an answer; those of the level where an older answer has none. */
export function subjectTotalsOfResults(
  { matieres }: { readonly matieres?: readonly SubjectTotal[] },
  level: string | undefined,
): readonly SubjectTotal[] {
  if (matieres?.length) return matieres;
  const totals = subjectTotalsFor(level, 'Composition 1') ?? {};
  return Object.entries(totals).map(([discipline, bareme]) => ({ discipline, bareme }));
}

/** The class in one line, under a printed table. */
export function classStatisticsLine({ statistiques }: Pick<EvaluationResults, 'statistiques'>, base: number): string {
  const { effectif, effectif_classe, moyenne_classe, plus_forte, plus_faible, nb_moyenne } = statistiques;
  return [
    `Effectif : ${effectif}`,
    `Classés : ${effectif_classe ?? 0}`,
    `Moyenne de la classe : ${formatDecimalComma(moyenne_classe)}`,
    `Plus forte : ${formatDecimalComma(plus_forte)}`,
    `Plus faible : ${formatDecimalComma(plus_faible)}`,
    `Moyenne ≥ ${base / 2} : ${nb_moyenne ?? 0}`,
  ]
    .map((figure) => figure.replaceAll(' ', '\u00A0')) // a line ends between two figures
    .join(' — ');
}

export type PupilOrder = 'rang' | 'alphabetique';

/** By rank, those without one last; equal ranks keep their order. */
export const sortedByRank = <Entry>(
  entries: readonly Entry[],
  rankOf: (entry: Entry) => number | null | undefined,
): readonly Entry[] => entries.toSorted((one, other) => (rankOf(one) ?? Infinity) - (rankOf(other) ?? Infinity) || 0);
