import { normaliseSearchText } from '../../src/core/searchText';
import { classNameIn } from './classNames';
import type { Column } from './columns';
import { contactIn, groupOf, sexOf } from './contents';
import { isOfName, type Head, type ListBelow } from './heads';
import { isName } from './names';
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
  let blocks: readonly Block[] = [nowhere];
  for (const [index, { lists, start, end, titles }] of heads.entries()) {
    blocks = lists.map((_, place) => ({ ...(blocks[place] ?? blocks[0]!), isApart: false, isSigned: false }));
    // « FILLES » may be the only title above their names; « Moyenne de CE2 » is of no class.
    const ofNames = titles.map((title, place) => (isOfName(lists[0]!.columns[place]) ? title : undefined));
    const above = rows.slice(index === 0 ? 0 : start, Math.max(start, end - 1)).map(({ cells }) => cells);
    for (const cells of [...above, ofNames])
      blocks = blocksAfter(
        blocks,
        lists.map((list) => titleOf(textsOf(cells, list))),
      );
    for (const row of rows.slice(end, heads[index + 1]?.start)) {
      const parts = lists.map((list) => partOf(row, list));
      blocks = blocksAfter(blocks, parts);
      for (const [place, { pupil, parent }] of parts.entries()) {
        const above = lines.findLastIndex((line) => line.place === place);
        if (pupil) lines.push({ ...pupil, ...blocks[place]!, place, number: row.number, isHidden: row.isHidden });
        else if (parent && lines[above] && !blocks[place]!.isApart && !blocks[place]!.isSigned)
          lines[above] = { ...lines[above], cells: withParent(lines[above].cells, parent) };
      }
    }
  }
  return withDoubts(lines);
}

/** What the titles above a line say of it. */
interface Block extends Pick<Line, 'group' | 'className'> {
  /** Nothing or a total stands between it and the last pupil. */
  readonly isApart: boolean;
  readonly isSigned: boolean;
}
const nowhere: Block = { group: undefined, className: undefined, isApart: false, isSigned: false };

/** One row of one list. */
interface Part extends Partial<Pick<Line, 'group' | 'className'>> {
  readonly isGap?: boolean;
  readonly signs?: boolean;
  /** A pupil may have a line for the father and one for the mother. */
  readonly parent?: Cells;
  readonly pupil?: Pick<Line, 'cells'> & {
    readonly isNumbered: boolean;
    /** Whether its list has a column for numbers. */
    readonly isCounted: boolean;
    readonly isNamed: boolean;
    /** How many cells it fills. */
    readonly length: number;
  };
}
/** `place`: that of its list among those beside each other. */
type Found = Omit<Line, 'doubt'> & Block & NonNullable<Part['pupil']> & { readonly place: number };

/** Lists that stand beside each other may be those of several classes, or of boys and girls. */
function blocksAfter(blocks: readonly Block[], parts: readonly Part[]): Block[] {
  const [only, ...others] = new Set(parts.flatMap(({ className }) => className ?? []));
  const forAll = others.length > 0 || parts.some(({ pupil }) => pupil) ? undefined : only;
  return blocks.map((block, place) => {
    const { className = forAll, group, isGap, pupil, parent } = parts[place]!;
    // « Redoublants du CM1 » are still in CM1 A.
    const isSame = pupil ? className === block.className : block.className?.startsWith(className ?? '');
    if (className && !isSame) return { ...nowhere, className, group };
    return {
      className: block.className,
      group: group ?? block.group,
      isSigned: block.isSigned || parts.some(({ signs }) => signs),
      isApart: Boolean(isGap) || (block.isApart && (pupil ? !pupil.isNumbered : parent !== undefined)),
    };
  });
}

const titleOf = (texts: readonly string[]): Part => ({
  className: classNameIn(texts.join(' ')),
  group: groupOf(texts.join(' ')),
});

function partOf(row: Row, list: ListBelow): Part {
  const [cells, texts, name] = [cellsOf(row, list), textsOf(row.cells, list), nameIn(cellsOf(row, list))];
  const filled = row.cells.slice(list.from, list.to).filter((cell) => cell !== undefined);
  const isNumbered = /^\d+\W{0,3}$/.test(String(cells.ordre?.[0] ?? ''));
  if (filled.length === 0) return { isGap: true };
  if (!isNumbered && (name ? [name] : texts).some(isSigning)) return { ...titleOf(texts), signs: true };
  const isNamed = isName(name) || isName(cells.prenoms?.[0]) || tellsMore(cells);
  // « KOUASSI Aya (fille) » is no title
  const isPupil = /\p{L}/u.test(name) && !groupOf(name.replace(/(?<=\S)\s*\(.*/, '')) && (isNumbered || isNamed);
  const isCounting = isTally(name) || (!isPupil && isTally(texts[0])) || isCount(name);
  // « Vient du CM1 B » may stand beside a pupil, in a column that is left out.
  const title = isPupil ? { className: isNumbered ? undefined : classNameIn(knownTexts(cells)) } : titleOf(texts);
  if (title.className || title.group || isCounting) return { ...title, isGap: isCounting && /\d/.test(filled.join()) };
  // Numbers, and what is the same for all, may be written ahead on empty lines.
  if (!/\p{L}/u.test(name) && !(isNumbered && (cells.matricule ?? cells.date_naissance))) return { parent: cells };
  const className = cells.classe && (classNameIn(String(cells.classe[0])) ?? String(cells.classe[0]));
  return {
    className,
    pupil: { cells, isNumbered, isCounted: list.columns.includes('ordre'), isNamed, length: filled.length },
  };
}

const ofParents = ['contacts', 'nom_parent', 'parent_et_contact'] as const;
function withParent(cells: Cells, parent: Cells): Cells {
  const added = ofParents.map((column) => {
    // A total may stand there too.
    const told = parent[column]?.filter((cell) => isName(cell) || contactIn(cell).numbers.length > 0) ?? [];
    return [column, [...(cells[column] ?? []), ...told]];
  });
  return { ...cells, ...Object.fromEntries(added) };
}

/** A title has neither a sex nor a number to call. */
const tellsMore = ({ sexe, date_naissance, contacts, matricule }: Cells): boolean =>
  Boolean(sexOf(sexe?.[0]) ?? [date_naissance, contacts, matricule].some((cells) => /\d/.test(cells?.join() ?? '')));
const knownTexts = ({ classe: _class, conduite: _own, groupe_eps: _group, ...cells }: Cells): string =>
  Object.values(cells).flat().join(' ');

function withDoubts(found: readonly Found[]): Line[] {
  const counted = found.filter(({ isCounted }) => isCounted);
  const areNumbered = counted.filter(({ isNumbered }) => isNumbered).length > counted.length / 2;
  const areFull = found.filter(({ length }) => length > 1).length > found.length / 2;
  // Where most names are written so, a line can't be told by its name.
  const areNamed = found.filter(({ isNamed }) => isNamed).length > found.length / 2;
  // « Garçons » alone may be said of anything.
  const areApart = (['F', 'M'] as const).every((sex) => found.some(({ group }) => group === sex));
  return found.map(({ isSigned, isNumbered, isCounted, isNamed, isApart, place: _place, length, group, ...line }) => {
    const few =
      isCounted && areNumbered
        ? ([isApart ? 'alone' : 'unnumbered', 'unnumbered'] as const)
        : areFull
          ? (['bare'] as const)
          : [];
    const doubt = isNumbered ? undefined : isSigned ? 'signed' : isNamed || !areNamed ? few[length - 1] : 'alone';
    return { ...line, group: areApart ? group : undefined, doubt };
  });
}

/** What stands in a row, or in that part of it which one of several lists has. */
const textsOf = (cells: readonly Cell[], { from, to }: ListBelow) =>
  cells.slice(from, to).filter((cell) => typeof cell === 'string');

function cellsOf({ cells }: Row, { from, to, columns }: ListBelow): Cells {
  const found: { [column in Column]?: NonNullable<Cell>[] } = {};
  for (const [place, cell] of cells.entries()) {
    const column = place >= from && place < to ? columns[place] : undefined;
    if (column && cell !== undefined) (found[column] ??= []).push(cell);
  }
  return found;
}

/** The whole name, from whatever columns it stands in. */
export const nameIn = ({ nom = [], prenoms = [], nom_et_prenoms = [], prenoms_et_nom = [] }: Cells): string =>
  [...nom, ...prenoms, ...nom_et_prenoms, ...prenoms_et_nom].join(' ');

const isSigning = (text: string): boolean =>
  /^(fait (a|le)\b|arrete|certifie|signature|cachet|visa\b|[^,]+, le \d|((le|la) |l')?(direct(eur|rice)|maitre|maitresse|enseignante?|institut(eur|rice)|titulaire)\b)/.test(
    normaliseSearchText(text),
  );
const isTally = (text = ''): boolean =>
  /^(total|totaux|sous-total|effectifs?|nombre|moyenne|eleves|redoublants|nouveaux|recapitulati(f|on)|a reporter|report)\b/.test(
    normaliseSearchText(text),
  );
/** « Admis : 30 », and what stands below marks: « Plus forte moyenne », « % de réussite ». */
const isCount = (name: string): boolean =>
  /^[a-z]+[^a-z]*\d[^a-z]*$|^%|\bmoyenne\b|^(plus|taux|pourcentage|inscrits|presents|absents|admis|non classes)\b/.test(
    normaliseSearchText(name),
  );
