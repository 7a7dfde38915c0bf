import { isJsonMap, listIn, mapIn, type JsonMap } from '../../../data/json';
import { additionsOf, mostAddedRows, type SheetCorrections } from './corrections';
import { arranged, SheetEditorModel } from './editorModel';
import { splitRoleFromStepLabel, stepTextOf } from './phases';
import {
  contentColumns,
  headerOf,
  isModelB,
  mapsOf,
  partNumerals,
  rankOf,
  wholeNumber,
  type LessonSheet,
  type ProcedureRow,
} from './sheet';

const headerFields = ['Competence', 'Theme', 'Position', 'Seance', 'Documents', 'Materiels', 'Duree', 'Semaine', 'Date', 'Support']; // prettier-ignore
const labels = ['libelle_etape', 'libelle_role'] as const;
const longestLabel = 300;
const longestText = 6000;

/**
 * The sheet as the teacher corrected it, from the sheet as it was generated: both are stored side by side, so the
 * corrections outlive a new copy of the sheet. What does not fit it is left out, piece by piece; neither is altered. Its
 * lines keep the rank by which later corrections know them.
 */
export function applyCorrections(sheet: LessonSheet, corrections: SheetCorrections | JsonMap): LessonSheet {
  const { en_tete, habiletes_contenus, titres_parties }: JsonMap = corrections;
  const corrected: JsonMap = { ...sheet, en_tete: { ...headerOf(sheet), ...textsOf(en_tete, headerFields) } };
  if (Array.isArray(sheet['habiletes_contenus'])) {
    const changes = new Map(entriesOf(habiletes_contenus));
    corrected['habiletes_contenus'] = sheet['habiletes_contenus'].map((entry: unknown, index) =>
      isJsonMap(entry) ? { ...entry, ...textsOf(changes.get(index), ['habilete', 'contenu']) } : entry,
    );
  }
  if (Array.isArray(sheet['deroulement'])) corrected['deroulement'] = procedure(sheet, corrections);
  if (isJsonMap(titres_parties))
    corrected['titres_parties'] = {
      ...mapIn(sheet['titres_parties']),
      ...textsOf(titres_parties, partNumerals, longestLabel),
    };
  return { ...corrected, modifiee_par_enseignant: true };
}

/** A line that begins as another one: a copy of its texts, or only its place in the lesson. */
export function addedRow(source: ProcedureRow, rank: number, copy: boolean): ProcedureRow {
  const { images: _images, debut_sous_etape: _start, decalage_libelle: _shift, ...row } = source;
  const columns = copy ? [] : contentColumns.filter((column) => column in row);
  return { ...row, ...Object.fromEntries(columns.map((column) => [column, ''])), rang_origine: rank };
}

/** A text of the corrections as a sheet may hold it; nothing for any other value. */
const cleanText = (value: unknown, longest = longestText): string | undefined =>
  typeof value === 'string' ? value.replaceAll('\r\n', '\n').trim().slice(0, longest) : undefined;

function textsOf(changes: unknown, fields: readonly string[], longest?: number): Record<string, string> {
  if (!isJsonMap(changes)) return {};
  const texts = fields.map((field) => [field, cleanText(changes[field], longest)] as const);
  return Object.fromEntries(texts.filter((entry): entry is [string, string] => entry[1] !== undefined));
}

/** The changes of a table by line, from a list or from a map. */
function entriesOf(table: unknown): [number, JsonMap][] {
  if (Array.isArray(table)) return mapsOf(table).map(([index, change]) => [index, change]);
  if (!isJsonMap(table)) return [];
  return Object.entries(table).flatMap(([key, change]) =>
    /^\d+$/.test(key) && isJsonMap(change) ? [[Number(key), change] as [number, JsonMap]] : [],
  );
}

type Rows = readonly unknown[];

function procedure(sheet: LessonSheet, corrections: JsonMap): Rows {
  const byRank = corrections['cles_deroulement'] === 'rang_origine';
  const original = sheet['deroulement'] as Rows;
  const lines = byRank ? withAdded(sheet, original, corrections) : original;
  const changes = new Map(entriesOf(corrections['deroulement']));
  const places = byRank ? placesOf(lines) : new Map(lines.map((_, index) => [index, index]));
  const written = lines.map((row, index) => {
    const change = isJsonMap(row) ? changes.get(byRank ? rankOf(row, index) : index) : undefined;
    return change ? { ...(row as JsonMap), ...cellsOf(row as JsonMap, change, places) } : row;
  });
  // Lines that are gone still tell where those stand that were added to them
  const ordered = inOrder(sheet, written, corrections['ordre_deroulement']);
  return withStarts(sheet, byRank ? withoutDeleted(sheet, ordered, corrections) : ordered, corrections);
}

/** Only cells that the line has are changed; labels may be new. */
function cellsOf(row: ProcedureRow, change: JsonMap, places: ReadonlyMap<number, number>): JsonMap {
  const present = contentColumns.filter((column) => column in row);
  const start = places.get(wholeNumber(change['debut_sous_etape']) ?? -1);
  return {
    ...textsOf(change, present),
    ...textsOf(change, labels, longestLabel),
    ...(start !== undefined && { debut_sous_etape: start }),
  };
}

const placesOf = (rows: Rows): Map<number, number> =>
  new Map(rows.map((row, index) => [isJsonMap(row) ? rankOf(row, index) : index, index]));

/** Every line with the rank that it has now, to be known by wherever it goes. */
const ranked = (rows: Rows): Rows =>
  rows.map((row, index) => (isJsonMap(row) ? { ...row, rang_origine: rankOf(row, index) } : row));

/** Starts of steps are places in the list: they mean nothing once lines have moved. */
const withoutStarts = (rows: Rows): Rows =>
  rows.map((row) => {
    if (!isJsonMap(row)) return row;
    const { debut_sous_etape: _start, ...others } = row;
    return others;
  });

const isBanner = (row: unknown): boolean =>
  isJsonMap(row) && splitRoleFromStepLabel(stepTextOf(row)).role === undefined;

export const deletedRanks = ({ lignes_supprimees }: JsonMap): ReadonlySet<number> =>
  new Set(listIn(lignes_supprimees).flatMap((rank) => wholeNumber(rank) ?? []));

function withAdded(sheet: LessonSheet, original: Rows, corrections: JsonMap): Rows {
  const { lignes_ajoutees: added } = corrections;
  if (!isJsonMap(added)) return ranked(original);
  const keepsBanners = isModelB(sheet);
  const gone = deletedRanks(corrections);
  let rows = ranked(original);
  let count = 0;
  for (const { rank, source, copy } of additionsOf(added)) {
    const places = placesOf(rows);
    const place = places.get(source);
    const line = rows[place ?? -1];
    if (places.has(rank) || place === undefined || !isJsonMap(line) || (keepsBanners && isBanner(line))) continue;
    if (!gone.has(rank) && ++count > mostAddedRows) break;
    rows = rows.toSpliced(place + 1, 0, addedRow(line, rank, copy));
  }
  return rows.length > original.length ? withoutStarts(rows) : rows;
}

function withoutDeleted(sheet: LessonSheet, rows: Rows, corrections: JsonMap): Rows {
  const gone = deletedRanks(corrections);
  const kept = rows.filter(
    (row, index) => !gone.has(isJsonMap(row) ? rankOf(row, index) : index) || (isModelB(sheet) && isBanner(row)),
  );
  return kept.length > 0 && kept.length < rows.length ? withoutStarts(kept) : rows;
}

/** Lines move within their part, as in the editor. */
function inOrder(sheet: LessonSheet, rows: Rows, wanted: unknown): Rows {
  if (!Array.isArray(wanted)) return rows;
  const known = placesOf(rows);
  const places = rows.map((_, index) => index);
  const order = arranged(
    wanted.flatMap((rank: unknown) => known.get(wholeNumber(rank) ?? -1) ?? []),
    places,
    new SheetEditorModel({ ...sheet, deroulement: rows }).groupKeys(places),
  );
  const marked = ranked(rows);
  return order.every((place, index) => place === index) ? marked : withoutStarts(order.map((place) => marked[place]));
}

function withStarts(sheet: LessonSheet, rows: Rows, { debuts_sous_etapes: starts }: JsonMap): Rows {
  if (!isJsonMap(starts) || isModelB(sheet)) return rows;
  const places = placesOf(rows);
  const placeOf = (rank: unknown) => places.get(wholeNumber(rank) ?? -1);
  const started = new Map(Object.entries(starts).map(([rank, start]) => [placeOf(rank), placeOf(start)]));
  return ranked(withoutStarts(rows)).map((row, index) => {
    const start = started.get(index);
    return isJsonMap(row) && start !== undefined ? { ...row, debut_sous_etape: start } : row;
  });
}
