import { isJsonMap, mapIn, textOf, type JsonMap } from '../../../data/json';

/**
 * A lesson sheet as it is generated: `modele`, `en_tete`, `habiletes_contenus`, `deroulement`, `titres_parties` and what
 * its screens show around them. It is never rewritten: corrections are kept beside it.
 */
export type LessonSheet = Readonly<JsonMap>;

/** A line of `deroulement`; which of its cells are there depends on the sheet. */
export type ProcedureRow = Readonly<JsonMap>;

export const contentColumns = ['consigne', 'modalite', 'production', 'situation', 'trace_ecrite'] as const;
export const rowFields = ['libelle_etape', 'libelle_role', ...contentColumns] as const;
export type RowField = (typeof rowFields)[number];

export const partNumerals = ['I', 'II', 'III'] as const;
export type PartNumeral = (typeof partNumerals)[number];

export type ImageSize = 'petite' | 'moyenne' | 'grande';
const imageSizes: readonly ImageSize[] = ['petite', 'moyenne', 'grande'];
export const isImageSize = (value: unknown): value is ImageSize => imageSizes.includes(value as ImageSize);

const modelOf = (sheet: LessonSheet): string => (textOf(sheet['modele']) ?? '').toUpperCase();
/** The model whose steps say who acts: "je fais", "nous faisons", "tu fais". */
export const isModelB = (sheet: LessonSheet): boolean => modelOf(sheet) === 'B_PNAPAS';
export const isKindergarten = (sheet: LessonSheet): boolean => modelOf(sheet) === 'MATERNELLE';

export const headerOf = (sheet: LessonSheet): JsonMap => mapIn(sheet['en_tete']);

/** The elements of a list that are objects, each with its place: what else stands there shifts no index. */
export function mapsOf(list: unknown): (readonly [index: number, map: JsonMap])[] {
  if (!Array.isArray(list)) return [];
  return list.flatMap((item: unknown, index) => (isJsonMap(item) ? [[index, item] as const] : []));
}

/** A whole number of at least 0, also written as a text. */
export function wholeNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isInteger(number) && number >= 0 ? number : undefined;
}

/** By which corrections know a line, wherever it stands now. */
export const rankOf = (row: ProcedureRow, index: number): number => {
  const rank = row['rang_origine'];
  return typeof rank === 'number' ? (wholeNumber(rank) ?? index) : index;
};
