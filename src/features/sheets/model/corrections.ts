import { isJsonMap, type JsonMap } from '../../../data/json';
import type { SheetEditorModel } from './editorModel';
import { headerOf, isModelB, wholeNumber, type LessonSheet } from './sheet';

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

/** A way in which a sheet may stand. Cells go by `nameOf` them, lines by their rank. */
export interface Standing {
  readonly texts: ReadonlyMap<string, string>;
  /** With deleted lines, where their place is known. */
  readonly order: readonly number[];
  readonly gone: ReadonlySet<number>;
  /** By the line that begins a step: the one on which its title stands. */
  readonly starts: ReadonlyMap<number, number>;
  /** Lines were moved, added or deleted in it: from then on corrections know them by their ranks. */
  readonly byRank: boolean;
}

export interface CorrectedSheet {
  readonly sheet: LessonSheet;
  readonly session: string | undefined;
  readonly model: SheetEditorModel;
  readonly now: Standing;
  /** Those of the added lines that are shown. */
  readonly addedRows: readonly (readonly [rank: number, AddedRow])[];
}

/** Whatever differs from any of the ways in which the sheet may have stood before. */
export function buildSheetCorrections(corrected: CorrectedSheet, before: readonly Standing[]): SheetCorrections {
  const { sheet, session, now, addedRows } = corrected;
  const corrections: SheetCorrections = {};
  const differs = (name: string) => before.some(({ texts }) => texts.get(name) !== now.texts.get(name));
  for (const name of withHeaderLists([...now.texts.keys()].filter(differs), sheet, now.texts)) {
    const [table, first = '', field = ''] = name.split('.');
    const text = now.texts.get(name)!;
    if (table === 'en_tete')
      (corrections.en_tete ??= {})[first] = first === 'Seance' && session ? `${session} : ${text}` : text;
    else if (table === 'hab') ((corrections.habiletes_contenus ??= {})[first] ??= {})[field] = text;
    else if (table === 'parties') (corrections.titres_parties ??= {})[first] = text;
    else ((corrections.deroulement ??= {})[first] ??= {})[field] = text;
  }

  const shown = new Set(now.order);
  const linesOf = ({ order, gone }: Standing) => order.filter((rank) => !gone.has(rank));
  const linesChanged = before.some((one) => String(linesOf(one)) !== String(now.order));
  // No order is told where lines were only added, deleted and taken back: another phone may have moved some since
  const isMoved = before.some(({ order, gone }) => {
    const added = addedRows.filter(([rank]) => !gone.has(rank)); // one that was gone untold has no place
    const unmoved = withAddedRanks(order, Object.fromEntries(added)).filter((rank) => shown.has(rank));
    return String(unmoved) !== String(now.order);
  });
  // With what is written in it an added line is told again: another phone may have gone back to the sheet without it
  const added = addedRows.filter(
    ([rank]) =>
      corrections.deroulement?.[rank] || before.some(({ order, gone }) => !order.includes(rank) || gone.has(rank)),
  );
  const deleted = new Set(before.flatMap(linesOf).filter((rank) => !shown.has(rank)));
  const restored = now.order.filter((rank) => before.some(({ gone }) => gone.has(rank)));

  const byRank = linesChanged || before.some((one) => one.byRank);
  if (byRank && (linesChanged || corrections.deroulement)) corrections.cles_deroulement = 'rang_origine';
  if (isMoved) corrections.ordre_deroulement = [...now.order];
  if (added.length > 0) corrections.lignes_ajoutees = Object.fromEntries(added);
  if (deleted.size > 0) corrections.lignes_supprimees = [...deleted].toSorted((one, other) => one - other);
  if (restored.length > 0) corrections.lignes_retablies = restored;
  for (const [head, start] of startsToTell(corrected, before, linesChanged))
    if (byRank) (corrections.debuts_sous_etapes ??= {})[head] = start;
    else ((corrections.deroulement ??= {})[head] ??= {})['debut_sous_etape'] = start;
  return corrections;
}

/** Supports, material and documents come out of one map of the sheet: where one is corrected, all three are told. */
function withHeaderLists(changed: readonly string[], sheet: LessonSheet, texts: ReadonlyMap<string, string>) {
  const lists = ['en_tete.Support', 'en_tete.Materiels', 'en_tete.Documents'];
  const together =
    isModelB(sheet) && isJsonMap(headerOf(sheet)['Documents']) && lists.some((key) => changed.includes(key));
  return new Set([...changed, ...(together ? lists : [])].filter((key) => texts.has(key)));
}

function startsToTell({ model, now }: CorrectedSheet, before: readonly Standing[], linesChanged: boolean) {
  if (model.isPnapas) return [];
  return [...now.starts].filter(([head, start]) => {
    const { debut_sous_etape: placed, decalage_libelle: shifted } = model.rowAt(now.order.indexOf(head));
    // Where lines have changed, starts that the sheet tells by their places mean nothing any more
    const isPlain = start === head && placed === undefined && shifted === undefined;
    return (linesChanged && !isPlain) || before.some(({ starts }) => starts.get(head) !== start);
  });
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
function standing(corrections: SheetCorrections): SheetCorrections {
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
  if (merged.ordre_deroulement)
    merged.ordre_deroulement = withAddedRanks(merged.ordre_deroulement, merged.lignes_ajoutees);
  return merged;
}

/** The lines that the order does not know stand behind those that they were added to. */
export function withAddedRanks(order: readonly number[], added: SheetCorrections['lignes_ajoutees']): number[] {
  const ranks = [...order];
  for (const { rank, source } of additionsOf(added))
    if (!ranks.includes(rank) && ranks.includes(source)) ranks.splice(ranks.indexOf(source) + 1, 0, rank);
  return ranks;
}
