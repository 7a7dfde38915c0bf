import type { Day } from '../../src/core/clock';
import { normaliseSearchText } from '../../src/core/searchText';
import { classIn, classNameIn } from './classNames';
import { headsOf, headWithoutNames, type Head } from './heads';
import { linesBelow, nameIn, type Line } from './lines';
import { most, type Row, type Sheet } from './workbook';

/** The class that a list is read for. */
export interface SchoolClass {
  readonly nom: string;
  readonly niveau: string;
}
/** The pupils of one class in a file, which may hold a whole school. */
export interface ClassList {
  readonly name: string;
  readonly sheet: Sheet;
  readonly heads: readonly Head[];
  readonly lines: readonly Line[];
  /** What the file calls its class, if it does. */
  readonly classNames: readonly string[];
}

/** The lists of all sheets. Hidden ones are last year's, most often. */
export function classLists(sheets: readonly Sheet[], today: Day): ClassList[] {
  let tables: ReturnType<typeof tablesIn> = [];
  for (const headsIn of [headsOf, headWithoutNames])
    for (const separator of [undefined, ';', ','] as const)
      if (tables.length === 0)
        tables = tablesIn(separator ? sheets.map((sheet) => takenApart(sheet, separator)) : sheets, (rows) =>
          headsIn(rows, today),
        );
  const visible = tables.filter(({ sheet, lines }) => !sheet.isHidden && lines.length > 0);
  const shown = visible.length > 0 ? visible : tables;
  return shown.flatMap(({ sheet, heads, lines }): ClassList[] => {
    const classes = [...new Set(lines.map(({ className }) => className))];
    if (classes.length < 2)
      return [
        {
          name: sheet.name,
          sheet,
          heads,
          lines,
          classNames: [sheet.name, ...classes.filter((name) => name !== undefined)],
        },
      ];
    return classes.map((className = 'sans classe') => ({
      // No sheet may be called so.
      name: shown.length > 1 ? `${sheet.name} : ${className}` : className,
      ...{ sheet, heads, classNames: [className] },
      lines: lines.filter((line) => (line.className ?? 'sans classe') === className),
    }));
  });
}

const tablesIn = (sheets: readonly Sheet[], headsIn: (rows: readonly Row[]) => Head[]) =>
  sheets
    .map((sheet) => ({ sheet, heads: headsIn(sheet.rows) }))
    .filter(({ heads }) => heads.length > 0)
    .map((table) => ({ ...table, lines: linesBelow(table.heads, table.sheet.rows) }));

/**
 * Where Excel expects another separator, each line of a CSV file stands whole in its first cell; only what was Excel's own
 * separator has parted it.
 */
const takenApart = (sheet: Sheet, separator: ';' | ','): Sheet => ({
  ...sheet,
  rows: sheet.rows.map((row) => ({
    ...row,
    cells: row.cells
      .join(separator === ';' ? ',' : ';')
      .slice(0, most.letters)
      .split('"')
      // « "Cocody, Abidjan" » is one cell
      .map((text, at) => (at % 2 === 0 ? text.replaceAll(separator, '\n') : text))
      .join('')
      .split('\n')
      .map((text) => text.trim() || undefined),
  })),
});

/** The list of this class; nothing where only the teacher can tell. */
export function listFor(schoolClass: SchoolClass, lists: readonly ClassList[]): ClassList | undefined {
  if (lists.length === 1) return lists[0];
  const fits = lists.map((list) => fitOf(list, schoolClass));
  const best = Math.max(...fits);
  const fitting = lists.filter((_, index) => fits[index] === best);
  // The sheet that was seen last, else the first.
  const likely = fitting.find(({ sheet }) => sheet.isOpen) ?? fitting[0]!;
  // A teacher's workbook has the same pupils again on its sheets of marks.
  const likewise = fitting.filter((list) => list === likely || haveSamePupils(list, likely));
  const isWholeSheet = lists.filter(({ sheet }) => sheet === likely.sheet).length === 1;
  const isSure = best === fit.unknown ? isWholeSheet : best !== fit.other && likewise.length === fitting.length;
  return isSure ? likewise.reduce((one, other) => (toldBy(other) > toldBy(one) ? other : one), likely) : undefined;
}

const toldBy = ({ lines }: ClassList): number =>
  lines.reduce((count, { cells }) => count + Object.keys(cells).length, 0);

function haveSamePupils(one: ClassList, other: ClassList): boolean {
  const [few, many] = [one, other].map(({ lines }) => new Set(lines.map(({ cells }) => letters(nameIn(cells)))));
  const shared = [...few!].filter((name) => many!.has(name));
  return shared.length > Math.min(few!.size, many!.size) / 2;
}

const letters = (text: string) => normaliseSearchText(text).replace(/[^a-z0-9]/g, '');

/** The class that a list is said to be of, where that is not this one. */
export function otherClassOf(list: ClassList, schoolClass: SchoolClass): string | undefined {
  if (fitOf(list, schoolClass) !== fit.other) return undefined;
  return list.classNames.toReversed().flatMap((each) => classNameIn(each) ?? [])[0];
}

const fit = { other: 0, unknown: 1, level: 2, class: 3, name: 4 } as const;

function fitOf({ name, classNames }: ClassList, { nom, niveau }: SchoolClass): number {
  if (letters(name) === letters(nom)) return fit.name;
  if (classNames.some((each) => letters(each) === letters(nom))) return fit.class;
  const own = classIn(nom) ?? classIn(niveau);
  const named = classNames.flatMap((each) => classIn(each) ?? []);
  if (!own || named.length === 0) return fit.unknown;
  const ofLevel = named.filter(({ level }) => level === own.level);
  if (ofLevel.some(({ letter }) => letter === own.letter)) return fit.class;
  return ofLevel.some(({ letter }) => !letter || !own.letter) ? fit.level : fit.other;
}
