import type { Day } from '../../src/core/clock';
import { classIn } from './classNames';
import { columnOf, titleWords, type Column } from './columns';
import { columnOfCells, groupOf, sexOf } from './contents';
import { isName } from './names';
import type { Cell, Row } from './workbook';

/** The titles above a list. */
export interface Head {
  /** The places of its first row and of the one below it. */
  readonly start: number;
  readonly end: number;
  readonly titles: readonly (string | undefined)[];
  /** One, or several side by side, as they are printed on one page. */
  readonly lists: readonly ListBelow[];
}
/** From one place of the rows to another. */
export interface ListBelow {
  readonly from: number;
  readonly to: number;
  readonly columns: readonly (Column | undefined)[];
}
type Found = Head & { readonly known: number };

/** A page or a class has one each; a sheet that has more of them is no list. */
const mostHeads = 200;
const isNameTitle = (cell: Cell): boolean =>
  typeof cell === 'string' && /nom|l[eè]ve|enfant|apprenant|colier|identit/i.test(cell) && columnOf(cell) !== undefined;

/** Each head of a sheet: some are repeated on every page, or stand above every class. */
export function headsOf(rows: readonly Row[], today: Day): Head[] {
  const named = new Set(
    rows.flatMap(({ cells }, place) => (cells.some(isNameTitle) ? [place] : [])).slice(0, mostHeads),
  );
  const alone = rows.map((_, place) => (named.has(place) ? readHead(rows, today, place, place) : undefined));
  const found = rows.flatMap((_, place): Found[] => {
    const [above, own] = [alone[place - 1], alone[place]];
    const both = place > 0 && (above || own) && readHead(rows, today, place - 1, place);
    const apart = Math.max(above?.known ?? 0, own?.known ?? 0);
    // « Père » and « Mère » may have « Nom » and « Contact » below them, which alone would be the pupils'.
    if (both && (both.known > apart || (above && own && both.known === apart))) return [both];
    return own && own.known > 0 ? [own] : [];
  });
  const early = found.filter(({ start }) => start < 30);
  const best = Math.max(...(early.length > 0 ? early : found).map(({ known }) => known));
  const first = found.findIndex(({ known }) => known === best);
  return (
    found
      // Above the list may stand a title, « Élèves », or a table that tells of the school.
      .filter(({ known }, place) => known >= (place < first ? 0.7 * best : Math.min(best, 2)))
      .filter(({ end }, place, heads) => end <= (heads[place + 1]?.start ?? Infinity))
  );
}

/** Where no title is known: the rows below each other that hold names, with what stands above them. */
export function headWithoutNames(rows: readonly Row[], today: Day): Head[] {
  const early = rows.slice(0, 200);
  const width = Math.max(0, ...early.map(({ cells }) => cells.length));
  const named = Array.from({ length: width }, (_, place) =>
    early.flatMap(({ cells }, at) => (isName(cells[place]) && sexOf(cells[place]) === undefined ? [at] : [])),
  );
  const most = Math.max(0, ...named.map(({ length }) => length));
  const place = named.findIndex(({ length }) => length >= 3 && length > 0.8 * most);
  const first = named[place]?.find((at, index, all) => all[index + 2] === at + 2);
  if (first === undefined) return [];
  // A title has neither numbers nor dates where the pupils have them.
  const shape = (at: number) => rows[at]!.cells.map((cell) => (/\d/.test(String(cell ?? '')) ? 1 : 0)).join('');
  const isTitle = shape(first) !== shape(first + 1) && shape(first + 1) === shape(first + 2);
  const body = isTitle ? first + 1 : first;
  const names = namesAt(rows.slice(body), place);
  const titles = rows[body - 1]?.cells ?? [];
  // « GARÇONS » and « FILLES », or the classes, may be the only titles.
  for (const [other, { length }] of named.entries())
    if (other > place && length >= 3 && (groupOf(String(titles[other])) ?? classIn(String(titles[other]))))
      names.set(other, 'nom_et_prenoms');
  const hasTitles = titles.filter(Boolean).length > 1;
  const head = readHead(rows, today, hasTitles ? body - 1 : body, body - 1, names);
  // Any table has words beside each other, but neither a sex nor a number for each line.
  return head.known > names.size || [...names.values()].includes('nom_et_prenoms') ? [head] : [];
}

/** Whole names, or surnames with first names beside them; nothing where the same words stand below each other. */
function namesAt(rows: readonly Row[], place: number): Map<number, Column> {
  const pupils = rows.map(({ cells }) => cells.slice(place, place + 2)).filter(([name]) => isName(name));
  const areWholeNames = areWhole(pupils.map(([name]) => name));
  const names = new Set(pupils.map(([name, beside]) => (areWholeNames ? name : `${name} ${beside}`)));
  if (names.size < 0.8 * pupils.length) return new Map();
  if (areWholeNames) return new Map([[place, 'nom_et_prenoms']]);
  return pupils.filter(([, beside]) => isName(beside)).length > pupils.length / 2
    ? new Map([
        [place, 'nom'],
        [place + 1, 'prenoms'],
      ])
    : new Map();
}

/** « KOUASSI Aya », where « KOUASSI » has its first names beside it. */
const areWhole = (cells: readonly Cell[]): boolean =>
  cells.filter((cell) => / \S/.test(String(cell ?? ''))).length > cells.length / 2;

/** One row, or two, of which the upper one may stand above several titles. */
function readHead(
  rows: readonly Row[],
  today: Day,
  start: number,
  last: number,
  names = new Map<number, Column>(),
): Found {
  const [upper = [], own = []] = [start < last ? start : -1, last].map((place) =>
    rows[place]?.cells.map((cell) => (typeof cell === 'string' ? cell : undefined)),
  );
  let group = '';
  const below = rows.slice(last + 1, last + 41);
  const width = Math.max(upper.length, own.length, ...below.map(({ cells }) => cells.length));
  const titles = Array.from({ length: width }, (_, place) => own[place] ?? upper[place]);
  const told = titles.map((title, place): Column | undefined => {
    if (upper[place] || !own[place]) group = (own[place] && upper[place]) || '';
    if (!title) return undefined;
    // « Né(e) le », « À »
    if (/^[aà]$/i.test(title) && columnOf(titles[place - 1] ?? '') === 'date_naissance') return 'lieu_naissance';
    return shortTitle(own, place) ?? (group ? columnOf(`${group} ${title}`) : undefined) ?? columnOf(title);
  });
  const pupils = below.filter(({ cells }) =>
    told.some((column, place) => isOfName(names.get(place) ?? column) && cells[place]),
  );
  const cellsAt = (place: number) => pupils.map(({ cells }) => cells[place]);
  const columns = told.map((column, place): Column | undefined => {
    if (names.has(place)) return names.get(place);
    if (column && column !== 'ordre') return column;
    const cells = cellsAt(place);
    const seen = columnOfCells(titles[place], cells, today);
    if (seen && (seen === 'contacts' || !told.includes(seen))) return seen;
    // « Petits noms » beside surnames
    if (told[place - 1] === 'nom' && !told.includes('prenoms') && !areWhole(cellsAt(place - 1)))
      if (cells.filter(isName).length > cells.length / 2) return 'prenoms';
    // « Nom et prénoms » may stand above a column for each.
    return column ?? (!titles[place] && isWholeName(told[place - 1]) ? 'suite_du_nom' : undefined);
  });
  const different = new Set(columns.filter((column) => column && column !== 'suite_du_nom'));
  const isHead = columns.some(isWholeName) || (different.has('nom') && different.size > 1);
  // « Nom et prénoms » says more than « Élèves ».
  const known = isHead
    ? different.size + (titles.some((title = '') => titleWords(title).includes('nom')) ? 0.5 : 0)
    : 0;
  return { start, end: last + 1, titles, lists: listsBelow(columns, titles), known };
}

/** Whether a column holds names of pupils. */
export const isOfName = (column: Column | undefined): boolean =>
  column === 'nom' || column === 'prenoms' || isWholeName(column);
const isWholeName = (column: Column | undefined): boolean => column === 'nom_et_prenoms' || column === 'prenoms_et_nom';

/** Titles that say something only beside each other: a day in three columns, a cross for a boy or for a girl. */
const shortTitles: readonly (readonly Column[])[] = [
  ['jour', 'mois', 'annee'],
  ['garcon', 'fille'],
  ['fille', 'garcon'],
];
const shortWords: { readonly [column in Column]?: readonly string[] } = {
  jour: ['j', 'jour', 'jj'],
  mois: ['m', 'moi', 'mm'],
  annee: ['a', 'an', 'annee', 'aa', 'aaaa'],
  garcon: ['g', 'm', 'h', 'garcon', 'masculin'],
  fille: ['f', 'fille', 'feminin'],
};
function shortTitle(titles: readonly (string | undefined)[], place: number): Column | undefined {
  const isCalled = (column: Column, at: number) => {
    const [word = '', ...more] = titleWords(titles[at] ?? '');
    return more.length === 0 && shortWords[column]!.includes(word);
  };
  return shortTitles
    .flatMap((beside) => beside.map((column, offset) => ({ column, beside, first: place - offset })))
    .find(
      ({ column, beside, first }) =>
        isCalled(column, place) && beside.every((each, offset) => isCalled(each, first + offset)),
    )?.column;
}

/** What a second list has too; a second name without it is the parent's. */
const ofPupils: readonly Column[] = ['ordre', 'matricule', 'prenoms', 'sexe', 'garcon', 'date_naissance', 'jour'];
const ofParent: { readonly [column in Column]?: Column } = {
  nom: 'nom_parent',
  nom_et_prenoms: 'nom_parent',
  prenoms_et_nom: 'nom_parent',
  prenoms: 'prenoms_parent',
};

/** No page is broader. */
const mostBeside = 10;
function listsBelow(columns: readonly (Column | undefined)[], titles: Head['titles']): ListBelow[] {
  const starts = [0];
  const given = columns.map((column, place) => {
    const before = columns.slice(starts.at(-1), place);
    // « Prénom 1 » and « Prénom 2 » are one column.
    if (!column || !before.includes(column) || (column === before.at(-1) && column === 'prenoms')) return column;
    const after = columns.slice(place);
    const shared = ofPupils.filter((each) => before.includes(each));
    const title = titles[place] ?? '';
    const isList =
      // « CM1 B », « Noms des filles »
      (isOfName(column) && (groupOf(title) ?? classIn(title)) !== undefined) ||
      ((column === before.find(Boolean) || column in ofParent) &&
        (after.includes('nom') || after.some(isWholeName)) &&
        (after.includes('ordre') || (shared.length > 0 ? shared : before).every((each) => after.includes(each))));
    if (isList && starts.length < mostBeside) starts.push(place);
    return isList ? column : (ofParent[column] ?? column);
  });
  return starts.map((from, index) => ({ from, to: starts[index + 1] ?? Infinity, columns: given }));
}
