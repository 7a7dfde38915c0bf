import { applyCorrections } from './applyCorrections';
import { initialCells, type CellKey } from './cells';
import { mergeCorrections, type SheetCorrections } from './corrections';
import { mapsOf, rankOf, type LessonSheet } from './sheet';
import type { JsonMap } from '../../../data/json';

/** A text that a correction would replace, and that is not the one that it was begun from. */
export interface DisputedCell {
  /** `en_tete.Theme`, or `der.3.consigne` with the rank of its line. */
  readonly name: string;
  readonly here: string;
  readonly there: string;
}
/** The code of a refusal to replace one. */
export const disputedCode = 'TEXTE_CHANGE';

/** Every text that may be corrected, by a name that stays the same wherever its line stands. */
export function textsByName(sheet: LessonSheet): ReadonlyMap<string, string> {
  const ranks = new Map(mapsOf(sheet['deroulement']).map(([index, row]) => [String(index), rankOf(row, index)]));
  return new Map(
    [...initialCells(sheet).texts].map(([key, text]) => [nameOf(key, (row) => ranks.get(row) ?? row), text.trim()]),
  );
}

export function nameOf(key: CellKey, rank: (row: string) => number | string): string {
  const [table, row = '', field] = key.split('.');
  return table === 'der' ? `der.${rank(row)}.${field}` : key;
}

/** Of corrections that say what they replace; `kept`: all that was corrected in the sheet by now. */
export function disputedCells(sheet: LessonSheet, kept: JsonMap, later: SheetCorrections): readonly DisputedCell[] {
  const { remplace, depuis_origine } = later;
  if (!remplace) return [];
  const now = textsByName(applyCorrections(sheet, kept));
  const here = textsByName(applyCorrections(sheet, mergeCorrections(kept, later)));
  // Whoever goes back to the sheet as it was generated replaces all that was corrected since.
  const before = depuis_origine ? textsByName(sheet) : now;
  return [...here].flatMap(([name, own]) => {
    const there = now.get(name) ?? own;
    const isKnown = there === own || there === (remplace[name]?.trim() ?? before.get(name));
    return isKnown ? [] : [{ name, here: own, there }];
  });
}
