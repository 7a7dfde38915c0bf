import { normaliseSearchText } from '../../src/core/searchText';
import { classNameIn } from './classNames';
import type { Column } from './columns';
import type { Head, ListBelow } from './heads';
import type { Cell, Row } from './workbook';

/** What one line of a list says of a pupil, by what its columns hold. */
export interface Line {
  /** As Excel counts it. */
  readonly number: number;
  readonly isHidden: boolean;
  readonly cells: Cells;
  /** Boys and girls may stand apart, each below a title. */
  readonly group: 'F' | 'M' | undefined;
  /** The class that the file names for it. */
  readonly className: string | undefined;
  /** It stands below a signature, or has no number or nothing but a name where the others have more. */
  readonly doubt: 'signed' | 'alone' | 'unnumbered' | 'bare' | undefined;
}
export type Cells = Readonly<Partial<Record<Column, readonly NonNullable<Cell>[]>>>;

/** The lines of a sheet that may be pupils: no title, no total and no signature is one. */
export function linesBelow(heads: readonly Head[], rows: readonly Row[]): Line[] {
  const lines: Found[] = [];
  const titles = rows.slice(0, heads[0]?.start).map((row) => classNameIn(textsOf(row).join(' ')));
  let className = titles.findLast(Boolean);
  for (const [index, head] of heads.entries()) {
    const groups = head.lists.map((list) => groupOf(textsOf(rows[head.start - 1], list)));
    let isSigned = false;
    for (const row of rows.slice(head.end, heads[index + 1]?.start)) {
      const title = head.lists.some((list) => hasNumber(cellsOf(row, list))) ? undefined : classTitle(textsOf(row));
      // « Redoublants du CM1 » are still in CM1 A.
      if (title && !className?.startsWith(title)) className = title;
      for (const [place, list] of title ? [] : head.lists.entries()) {
        const [cells, texts] = [cellsOf(row, list), textsOf(row, list)];
        const [name, isNumbered] = [nameIn(cells), hasNumber(cells)];
        if (!isNumbered && (name ? [name] : texts).some(isSigning)) isSigned = true;
        else if (isTally(texts[0]) || isTally(name) || isCount(name)) groups[place] = groupOf(texts) ?? groups[place];
        // Numbers, and what is the same for all, may be written ahead on empty lines.
        else if (/\p{L}/u.test(name) || (isNumbered && (cells.matricule ?? cells.date_naissance))) {
          if (cells.classe) className = classNameIn(String(cells.classe[0])) ?? String(cells.classe[0]);
          const { number, isHidden } = row;
          const length = row.cells.slice(list.from, list.to).filter((cell) => cell !== undefined).length;
          const [group, isCounted] = [groups[place], list.columns.includes('ordre')];
          lines.push({ number, isHidden, cells, group, className, isNumbered, isCounted, isSigned, length });
        }
      }
    }
  }
  return withDoubts(lines);
}

interface Found extends Omit<Line, 'doubt'> {
  readonly isSigned: boolean;
  readonly isNumbered: boolean;
  /** Whether its list has a column for numbers. */
  readonly isCounted: boolean;
  /** How many cells it fills. */
  readonly length: number;
}

function withDoubts(found: readonly Found[]): Line[] {
  const counted = found.filter(({ isCounted }) => isCounted);
  const areNumbered = counted.filter(({ isNumbered }) => isNumbered).length > counted.length / 2;
  const areFull = found.filter(({ length }) => length > 1).length > found.length / 2;
  // « Garçons » alone may be said of anything.
  const areApart = (['F', 'M'] as const).every((sex) => found.some(({ group }) => group === sex));
  return found.map(({ isSigned, isNumbered, isCounted, length, group, ...line }) => {
    const few = isCounted && areNumbered ? (['alone', 'unnumbered'] as const) : areFull ? (['bare'] as const) : [];
    const doubt = isNumbered ? undefined : isSigned ? 'signed' : few[length - 1];
    return { ...line, group: areApart ? group : undefined, doubt };
  });
}

/** What stands in a row, or in that part of it which one of several lists has. */
const textsOf = (row: Row | undefined, { from, to }: Pick<ListBelow, 'from' | 'to'> = { from: 0, to: Infinity }) =>
  (row?.cells.slice(from, to) ?? []).filter((cell) => typeof cell === 'string');

function cellsOf({ cells }: Row, { from, to, columns }: ListBelow): Cells {
  const found: { [column in Column]?: NonNullable<Cell>[] } = {};
  for (const [place, cell] of cells.entries()) {
    const column = place >= from && place < to ? columns[place] : undefined;
    if (column && cell !== undefined) (found[column] ??= []).push(cell);
  }
  return found;
}

/** The whole name, from whatever columns it stands in. */
const nameIn = ({ nom = [], prenoms = [], nom_et_prenoms = [], prenoms_et_nom = [] }: Cells): string =>
  [...nom, ...prenoms, ...nom_et_prenoms, ...prenoms_et_nom].join(' ');
const hasNumber = ({ ordre: [first = ''] = [] }: Cells): boolean => /^\d/.test(String(first));

/** « CLASSE : CM1 B » */
const classTitle = (texts: readonly string[]): string | undefined =>
  texts.length === 1 || /^classe\b/i.test(texts[0] ?? '') ? classNameIn(texts.join(' ')) : undefined;
const isSigning = (text: string): boolean =>
  /^(fait (a|le)\b|arrete|certifie|signature|cachet|visa\b|[^,]+, le \d|((le|la) |l')?(direct(eur|rice)|maitre|maitresse|enseignante?|institut(eur|rice)|titulaire)\b)/.test(
    normaliseSearchText(text),
  );
const isTally = (text = ''): boolean =>
  /^(total|totaux|sous-total|effectifs?|nombre|moyenne|garcons|filles|eleves|redoublants|nouveaux|recapitulati(f|on))\b/.test(
    normaliseSearchText(text),
  );
/** « Admis : 30 », and what stands below marks: « Plus forte moyenne », « % de réussite ». */
const isCount = (name: string): boolean =>
  /^[a-z]+[^a-z]*\d[^a-z]*$|^%|\bmoyenne\b|^(plus|taux|pourcentage|inscrits|presents|absents|admis|non classes)\b/.test(
    normaliseSearchText(name),
  );

/** « GARÇONS (6) » above boys; « Garçons : 6, Filles : 6 » is above nobody. */
function groupOf(texts: readonly string[]): Line['group'] {
  const text = normaliseSearchText(texts.join(' '));
  const [boys, girls] = [/^(liste des )?garcons?\b/.test(text), /^(liste des )?filles?\b/.test(text)];
  if (boys && !text.includes('fille')) return 'M';
  return girls && !text.includes('garcon') ? 'F' : undefined;
}
