import { isJsonMap, type JsonMap } from '../../../data/json';
import type { CellKey } from './cells';
import type { SheetEditorModel } from './editorModel';
import { headerOf, isModelB, rankOf, wholeNumber, type LessonSheet } from './sheet';

type Texts = Record<string, string>;

/** What the teacher changed in a sheet, as it is sent and kept beside it. Lines are known by their rank. */
export type SheetCorrections = {
  en_tete?: Texts;
  habiletes_contenus?: Record<string, Texts>;
  deroulement?: Record<string, Record<string, string | number>>;
  /** Lines were moved, added or deleted: the keys of `deroulement` are ranks as generated. */
  cles_deroulement?: 'rang_origine';
  lignes_ajoutees?: Record<string, AddedRow>;
  lignes_supprimees?: number[];
  ordre_deroulement?: number[];
  debuts_sous_etapes?: Record<string, number>;
  titres_parties?: Texts;
} & ForKept;

/** What is said of corrections that are kept already; it does not stay among them. */
type ForKept = {
  /** They end: the teacher went back to the sheet as it was generated. */
  depuis_origine?: true;
  /** Lines that they delete, and that stand there again. */
  lignes_retablies?: number[];
  /** The texts in whose place these come, by `nameOf` their cells: another phone may have written others since. */
  remplace?: Texts;
};

export type AddedRow = { source: number; copie: boolean };

export const mostAddedRows = 60;
/** With those that are gone again: each is placed among all that came before it. */
const mostAdditions = 10 * mostAddedRows;
export const firstAddedRank = 1000;

/** The lines that were added, in the order in which they are placed; of too many, only the first ones count. */
export function additionsOf(added: unknown) {
  if (!isJsonMap(added)) return [];
  return Object.entries(added)
    .flatMap(([key, from]) => {
      const rank = wholeNumber(key) ?? 0;
      const source = isJsonMap(from) ? wholeNumber(from['source']) : undefined;
      return rank < firstAddedRank || source === undefined
        ? []
        : [{ rank, source, copy: (from as JsonMap)['copie'] === true }];
    })
    .sort((one, other) => one.rank - other.rank)
    .slice(0, mostAdditions);
}

export interface CorrectedSheet {
  readonly sheet: LessonSheet;
  readonly session: string | undefined;
  readonly model: SheetEditorModel;
  readonly texts: ReadonlyMap<CellKey, string>;
  /** The cells that differ from the sheet, and those that must be told all the same. */
  readonly changed: ReadonlySet<CellKey>;
  readonly addedRows: ReadonlyMap<number, AddedRow>;
  readonly deletedRows: ReadonlySet<number>;
  readonly forKept: ForKept;
  /** Lines were told by their ranks before: they are known by them from then on. */
  readonly ranksWereSent: boolean;
  /** The order was sent before: it is told again, also where it is the first one once more. */
  readonly orderWasSent: boolean;
  /** The same of the places where steps begin. */
  readonly startsWereSent: boolean;
}

export function buildSheetCorrections(corrected: CorrectedSheet): SheetCorrections {
  const { sheet, model, texts, addedRows, deletedRows } = corrected;
  const rank = (index: number) => rankOf(model.rows[index] ?? {}, index);
  const ranks = model.order.map(rank);
  const linesChanged = corrected.ranksWereSent || String(model.order) !== String(model.initialOrder);
  const moved = corrected.orderWasSent || String(ranks) !== String(unmoved(corrected, model.initialOrder.map(rank)));
  const byRank = linesChanged || model.rows.some((row) => row?.['rang_origine'] !== undefined);
  const shown = new Set(model.order);

  const corrections: SheetCorrections = { ...corrected.forKept };
  for (const key of withHeaderLists(corrected.changed, sheet, texts)) {
    const [table, first = '', field = ''] = key.split('.');
    const text = texts.get(key) ?? '';
    if (table === 'en_tete')
      (corrections.en_tete ??= {})[first] =
        first === 'Seance' && corrected.session ? `${corrected.session} : ${text}` : text;
    else if (table === 'hab') ((corrections.habiletes_contenus ??= {})[first] ??= {})[field] = text;
    else if (table === 'parties') (corrections.titres_parties ??= {})[first] = text;
    else if (shown.has(Number(first)))
      ((corrections.deroulement ??= {})[byRank ? rank(Number(first)) : first] ??= {})[field] = text;
  }

  if (byRank && (linesChanged || corrections.deroulement)) corrections.cles_deroulement = 'rang_origine';
  if (moved) corrections.ordre_deroulement = ranks;
  if (addedRows.size > 0) corrections.lignes_ajoutees = Object.fromEntries(addedRows);
  if (deletedRows.size > 0) corrections.lignes_supprimees = [...deletedRows].toSorted((one, other) => one - other);
  if (!model.isPnapas) addStarts(corrections, corrected, rank, { byRank, linesChanged });
  return corrections;
}

/**
 * How the lines stand where some were only added and deleted. No order is told then: another phone may have moved lines
 * since this one opened the sheet.
 */
function unmoved({ addedRows, deletedRows }: CorrectedSheet, opened: readonly number[]): readonly number[] {
  return withAddedRanks(opened, additionsOf(Object.fromEntries(addedRows))).filter((rank) => !deletedRows.has(rank));
}

/** Supports, material and documents come out of one map of the sheet: where one is corrected, all three are told. */
function withHeaderLists(changed: ReadonlySet<CellKey>, sheet: LessonSheet, texts: ReadonlyMap<CellKey, string>) {
  const lists = ['en_tete.Support', 'en_tete.Materiels', 'en_tete.Documents'];
  const together = isModelB(sheet) && isJsonMap(headerOf(sheet)['Documents']) && lists.some((key) => changed.has(key));
  return new Set([...changed, ...(together ? lists : [])].filter((key) => texts.has(key)));
}

function addStarts(
  corrections: SheetCorrections,
  { model, startsWereSent }: CorrectedSheet,
  rank: (index: number) => number,
  { byRank, linesChanged }: { byRank: boolean; linesChanged: boolean },
): void {
  for (const head of model.parts.flatMap(({ titleRows }) => titleRows)) {
    const row = model.order[head]!;
    const start = model.order[model.titlePlace(head)]!;
    const { debut_sous_etape: placed, decalage_libelle: shifted } = model.rows[row] ?? {};
    // Where lines have changed, starts that the sheet tells by their places mean nothing any more
    const isPlain = start === row && placed === undefined && shifted === undefined;
    const isKnown = start === (model.initialTitlePositions.get(row) ?? row) && (!linesChanged || isPlain);
    if (isKnown && !startsWereSent) continue;
    if (byRank) (corrections.debuts_sous_etapes ??= {})[rank(row)] = rank(start);
    else ((corrections.deroulement ??= {})[row] ??= {})['debut_sous_etape'] = start;
  }
}

/** A copy of `base` with every change; maps within are merged in the same way. */
export function deepMergeMaps(base: Readonly<JsonMap>, changes: Readonly<JsonMap>): JsonMap {
  const merged: JsonMap = { ...base };
  for (const [key, change] of Object.entries(changes)) {
    const old = Object.hasOwn(base, key) ? base[key] : undefined;
    const value = isJsonMap(change) && isJsonMap(old) ? deepMergeMaps(old, change) : change;
    // An assignment to `__proto__` would be lost
    Object.defineProperty(merged, key, { value, configurable: true, enumerable: true, writable: true });
  }
  return merged;
}

/** Corrections as they are kept. */
export function standing(corrections: SheetCorrections): SheetCorrections {
  const { depuis_origine: _, lignes_retablies: __, remplace: ___, ...kept } = corrections;
  return kept;
}

/** Corrections kept earlier, with those of a later opening of the sheet, which may not know all of them. */
export function mergeCorrections(kept: Readonly<JsonMap>, later: SheetCorrections): SheetCorrections {
  const base: SheetCorrections = later.depuis_origine ? {} : kept;
  const merged: SheetCorrections = deepMergeMaps(base, standing(later));
  const deleted = new Set([...(base.lignes_supprimees ?? []), ...(later.lignes_supprimees ?? [])]);
  for (const rank of later.lignes_retablies ?? []) deleted.delete(rank);
  delete merged.lignes_supprimees;
  if (deleted.size > 0) merged.lignes_supprimees = [...deleted].toSorted((one, other) => one - other);
  const added = additionsOf(merged.lignes_ajoutees);
  if (merged.lignes_ajoutees)
    merged.lignes_ajoutees = Object.fromEntries(added.map(({ rank, source, copy }) => [rank, { source, copie: copy }]));
  if (merged.ordre_deroulement) merged.ordre_deroulement = withAddedRanks(merged.ordre_deroulement, added);
  return merged;
}

/** The lines that the order does not know stand behind those that they were added to. */
function withAddedRanks(order: readonly number[], added: ReturnType<typeof additionsOf>): number[] {
  const ranks = [...order];
  for (const { rank, source } of added)
    if (!ranks.includes(rank) && ranks.includes(source)) ranks.splice(ranks.indexOf(source) + 1, 0, rank);
  return ranks;
}
