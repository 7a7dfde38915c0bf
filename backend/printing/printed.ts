import type { Square } from '../../src/core/squares';

/** One thing below the other, on a sheet for pupils or for the teacher. */
export type PrintedBlock =
  | {
      readonly kind: 'title' | 'heading' | 'strong' | 'plain' | 'small' | 'form';
      /** Words between `__` and `__` are underlined. */
      readonly text: string;
      readonly indented?: boolean;
    }
  /** To write on. */
  | { readonly kind: 'lines'; readonly count: number }
  /** The first row names the columns; `tableOf` makes one of what was typed. */
  | { readonly kind: 'table'; readonly rows: readonly (readonly string[])[] }
  /** Side by side: operations that are set out, items to be linked. */
  | { readonly kind: 'columns'; readonly columns: readonly (readonly string[])[]; readonly align: 'left' | 'right' }
  /** Squared paper, as `readSquares` reads it. */
  | { readonly kind: 'squares'; readonly rows: readonly (readonly Square[])[] }
  /** To draw in. */
  | { readonly kind: 'frame'; readonly rows: number }
  /** Left free, for figures of a pupil's hand. */
  | { readonly kind: 'room'; readonly rows: number }
  | { readonly kind: 'page' };

export interface PrintedFile {
  readonly title: string;
  /** For the youngest, who read and write in large letters; the last page, that of the answers, is for their teacher. */
  readonly large?: boolean;
  readonly blocks: readonly PrintedBlock[];
}
export type PrintedFormat = 'PDF' | 'DOCX';

export const sizes = { title: 15, heading: 12, strong: 11, plain: 11, small: 9, form: 11 } as const;
export const isBold = (kind: keyof typeof sizes): boolean => ['title', 'heading', 'strong'].includes(kind);
/** Lines to fill in are as wide as a page at their usual size. */
export const sizeOf = (kind: keyof typeof sizes, scale: number): number => (kind === 'form' ? 1 : scale) * sizes[kind];
/** In a table that many columns make narrow, letters are as large as its longest word allows. */
export function sizeInTable(rows: readonly (readonly string[])[], scale: number): number {
  const columns = Math.max(1, ...rows.map((cells) => cells.length));
  const longest = Math.max(1, ...rows.flat().flatMap((text) => text.split(/[\s-]/).map((word) => word.length)));
  return Math.min(sizeOf('plain', scale), (widthInPoints / columns - 11) / (letterWidth * longest));
}
const widthInPoints = 523;
/** Of the size, in bold. */
const letterWidth = 0.6;
/** As wide as a page; one that is too long would go on below. */
export const dottedLine = '…'.repeat(47);
/** In points, of a line and of a cell: pupils write as high as in their exercise books. */
export const writingHeight = 21;
/** A gap, also as teachers type it; « ____ » by itself is the line below an operation. */
export const isWrittenIn = (text: string): boolean => /……|\.{4}|[^_]_{4}|_{4}[^_]/.test(text);
/** In points, of a line of text that pupils write in: there is print above what they write. */
export const filledHeight = 18;
/** In points, of a square to draw in. */
export const squareSize = 15;
/** A row a line, cells between bars: whoever names the columns leaves out the bars below them. */
export function tableOf(lines: readonly string[]): PrintedBlock {
  const rows = lines.map((line) => line.split('|').map((cell) => cell.trim()));
  const most = Math.max(0, ...rows.map(({ length }) => length));
  return { kind: 'table', rows: rows.map((cells) => [...cells, ...Array<string>(most - cells.length).fill('')]) };
}
/** Whether pupils write in it; else it is only read, and needs less room. */
export const isToFill = (rows: readonly (readonly string[])[]): boolean => rows.some((cells) => cells.includes(''));
/** In points, above what begins something new. */
export const gapAbove = (kind: PrintedBlock['kind']): number => (kind === 'heading' ? 10 : kind === 'strong' ? 6 : 0);

/** The items of a list stand together. */
export const gapBelow = (block: PrintedBlock): number =>
  block.kind === 'title' ? 10 : 'indented' in block && block.indented ? 2 : 5;

/** Whether it would be lost at the foot of a page, without what follows: nobody turns the page in the middle of a question. */
export const leadsOn = ({ kind }: PrintedBlock, next: PrintedBlock | undefined): boolean =>
  kind === 'heading' ||
  kind === 'strong' ||
  (kind === 'plain' && next?.kind === 'table') ||
  (kind === 'squares' && next?.kind === 'plain') ||
  (next !== undefined &&
    (['room', 'frame', 'squares', 'lines', 'columns'].includes(next.kind) || ('indented' in next && !!next.indented)));

interface SetOut {
  readonly lines: readonly string[];
  /** How many rows of figures pupils write below. */
  readonly rows: number;
}
const rowsOfText = 3;
/** Half as wide as a figure, and as wide as a comma. */
const halfFigure = '\u00A0';

/** Figures of one rank stand below each other, also where one number has more of them behind its comma. */
function inRanks(numbers: readonly string[]): readonly string[] {
  const behind = numbers.map((number) => number.split(/[,.]/)[1]?.length ?? -0.5);
  const most = Math.max(...behind);
  return numbers.map((number, place) => number + halfFigure.repeat(2 * (most - behind[place]!)));
}

/** `4528 + 739` as it is written to be worked out; a division has its divisor beside it. */
export function setOut(typed: string): SetOut {
  // « a) 4528 + 739 »
  const [, name = '', unnamed = typed] = /^\s*([a-z]\) ?)(.*)$/i.exec(typed) ?? [];
  // « 5943 ÷ 27 (à 1/100 près) »
  const [, operation = unnamed, note] = /^([^()]*)(\([^()]*\))\s*$/.exec(unnamed) ?? [];
  const pieces = operation
    .trim()
    .replace(/=$/, '')
    .split(/([+×x*÷:−-])/)
    .map((piece) => piece.trim());
  const signs = pieces.filter((_, place) => place % 2 === 1);
  const numbers = pieces.filter((_, place) => place % 2 === 0);
  const isOperation = numbers.every((number) => /^\d[\d\s.,]*$/.test(number));
  if (!isOperation || signs.length === 0 || (signs.length > 1 && signs.some((sign) => sign !== '+')))
    return { lines: [typed.trim()], rows: rowsOfText };
  const [upper, lower] = numbers.map((number) => number.replaceAll(/\D/g, '').length) as [number, number];
  const below = note ? [note] : [];
  if ('÷:'.includes(signs[0]!))
    // each figure of the quotient takes a product and a rest
    return {
      lines: [`${name}${numbers[0]} | ${numbers[1]}`, ...below],
      rows: 2 * Math.max(1, upper - lower + 1) + (note ? 4 : 0),
    };
  const isProduct = '×x*'.includes(signs[0]!);
  const [first, ...others] = isProduct ? numbers : inRanks(numbers);
  return {
    lines: [`${name}${first}`, ...others.map((number, place) => `${signs[place]} ${number}`), '_'.repeat(7), ...below],
    rows: isProduct && lower > 1 ? lower + 1 : 1,
  };
}

/** The items of a list; short ones to complete stand side by side, which saves a page for every pupil of a class. */
export function listOf(items: readonly string[]): readonly PrintedBlock[] {
  const texts = items.map((item) => `• ${item}`);
  if (texts.length < 3 || texts.some((text) => !isWrittenIn(text) || widthOf(text) > mostOfHalf))
    return texts.map((text) => ({ kind: 'plain', text, indented: true }));
  const half = Math.ceil(texts.length / 2);
  return [{ kind: 'columns', columns: [texts.slice(0, half), texts.slice(half)], align: 'left' }];
}
/** Two columns of which each line is joined with one on the other side. */
export const toJoin = (left: readonly string[], right: readonly string[]): PrintedBlock => ({
  kind: 'columns',
  columns: [left.map((line) => `${line}  •`), right.map((line) => `•  ${line}`)],
  align: 'left',
});
/** In letters, of half a line as the youngest read them; a dot of a gap is as wide as two. */
const mostOfHalf = 30;
const widthOf = (text: string): number => text.length + (text.match(/…/g)?.length ?? 0);

/** More would leave no room for their figures. */
const mostBeside = 4;

/** It is written below the divisor, and is often longer. */
const withQuotient = (line: string): string => (line.includes(' | ') ? line + halfFigure.repeat(12) : line);

/** Operations side by side, with room below for the longest; `;` parts them as a new line does. */
export function operations(all: readonly string[]): readonly PrintedBlock[] {
  const known = all
    .flatMap((typed) => typed.split(/[;\n]/))
    .filter((typed) => typed.trim())
    .map(setOut);
  const inRow = Math.ceil(known.length / Math.ceil(known.length / mostBeside));
  return known.flatMap((_, place): readonly PrintedBlock[] => {
    if (place % inRow > 0) return [];
    const row = known.slice(place, place + inRow);
    return [
      { kind: 'columns', columns: row.map(({ lines }) => lines.map(withQuotient)), align: 'right' },
      { kind: 'room', rows: Math.max(1, ...row.map(({ rows }) => rows)) },
    ];
  });
}
