/*
 * Narrows and sorts the teacher's sheets by the choices in a `SheetFilter`, and draws from the
 * same sheets the disciplines and levels to choose from. The given array stays as it is; a new one
 * comes back. `countLine` words the result from the same filter, so both must be given the same
 * one.
 */
import { compareTexts } from '../../../core/compareTexts';
import { levels, type Level } from '../../../core/levels';
import { searchFor } from '../../../core/searchText';
import { counted } from '../../../core/numbers';
import { textOf } from '../../../data/json';
import { disciplineName } from '../../../core/disciplineNames';
import type { ListedSheet } from '../../sheetCopies';

export type SheetOrder = 'recentes' | 'anciennes' | 'titre';

export interface SheetFilter {
  readonly search: string;
  /** As sheets name it; nothing for all. */
  readonly discipline?: string | undefined;
  readonly favouritesOnly: boolean;
  /** Of the active class. */
  readonly activeLevel?: Level | undefined;
  /** Chosen while no class is active, as sheets write it. */
  readonly chosenLevel?: string | undefined;
  readonly sortOrder: SheetOrder;
}

/**
 * Compares the recognised `level`, whereas `chosenLevel` is compared with the level as written. A
 * sheet with « CE 1 » thus passes for the active class CE1 but not for a chosen « CE1 ».
 */
export const isOfActiveLevel = ({ level }: ListedSheet, { activeLevel }: SheetFilter): boolean =>
  !activeLevel || level === activeLevel;

export function filterSheets(sheets: readonly ListedSheet[], filter: SheetFilter): readonly ListedSheet[] {
  const { discipline, favouritesOnly, chosenLevel } = filter;
  const isFound = searchFor(filter.search);
  return sheets
    .filter(
      (sheet) =>
        isOfActiveLevel(sheet, filter) &&
        (!discipline || sheet.discipline === discipline) &&
        (!chosenLevel || sheet.levelText === chosenLevel) &&
        (!favouritesOnly || sheet.favourite) &&
        isFound(searchedText(sheet)),
    )
    .toSorted(orders[filter.sortOrder]);
}

const searchedText = ({ entry, discipline }: ListedSheet): string =>
  [
    discipline,
    disciplineName(discipline),
    ...['position', 'seance', 'niveau', 'sous_matiere'].map((key) => textOf(entry[key])),
  ]
    .filter(Boolean)
    .join(' ');

type Compare = (one: ListedSheet, other: ListedSheet) => number;
/** Sheets without a date stand behind all others, whichever way they are sorted. */
const byDate =
  (direction: 1 | -1): Compare =>
  ({ generated: one }, { generated: other }) => {
    // Returns before `direction` is applied, or newest first would bring undated sheets to the
    // front. If only `one` lacks a date this is 1 - 0 = 1, which puts it behind.
    if (!one || !other) return Number(!one) - Number(!other);
    return direction * (one.getTime() - other.getTime());
  };
const orders: Readonly<Record<SheetOrder, Compare>> = {
  recentes: byDate(-1),
  anciennes: byDate(1),
  titre: ({ fullTitle: one }, { fullTitle: other }) => compareTexts(one.toLowerCase(), other.toLowerCase()),
};

export const disciplinesOf = (sheets: readonly ListedSheet[]): readonly string[] =>
  [...new Set(sheets.map(({ discipline }) => discipline).filter(Boolean))].toSorted();

/** From the youngest pupils on. */
export function levelsOf(sheets: readonly ListedSheet[]): readonly string[] {
  const rank = (level: string) => {
    const index = (levels as readonly string[]).indexOf(level);
    // Unknown levels share 99 and stand behind the known ones; the text then decides, so « Autre »
    // comes before « CE 1 ».
    return index < 0 ? 99 : index;
  };
  // The set has removed duplicates, so two equal texts never meet here and no 0 is needed.
  return [...new Set(sheets.map(({ levelText }) => levelText).filter(Boolean))].toSorted(
    (one, other) => rank(one) - rank(other) || (one < other ? -1 : 1),
  );
}

/** Nothing is left out but other levels. */
export const showsWholeLevel = ({ search, favouritesOnly, discipline }: SheetFilter): boolean =>
  !search.trim() && !favouritesOnly && !discipline;

/** `CM1 · 12 fiches au total` */
export function countLine(count: number, filter: SheetFilter): string {
  // The active class goes before a chosen level.
  const level = filter.activeLevel ?? filter.chosenLevel;
  return `${level ? `${level} · ` : ''}${counted(count, 'fiche')}${showsWholeLevel(filter) ? ' au total' : ''}`;
}
