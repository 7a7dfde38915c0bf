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
  /** The first row names the columns. */
  | { readonly kind: 'table'; readonly rows: readonly (readonly string[])[] }
  /** Side by side: operations that are set out, items to be linked. */
  | { readonly kind: 'columns'; readonly columns: readonly (readonly string[])[]; readonly align: 'left' | 'right' }
  /** Squared paper, as `readSquares` reads it. */
  | { readonly kind: 'squares'; readonly rows: readonly (readonly Square[])[] }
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
/** As wide as a page; one that is too long would go on below. */
export const dottedLine = '…'.repeat(47);
/** In points, of a line and of a cell: pupils write as high as in their exercise books. */
export const writingHeight = 21;
/** In points, of a square to draw in. */
export const squareSize = 15;
/** Whether pupils write in it; else it is only read, and needs less room. */
export const isToFill = (rows: readonly (readonly string[])[]): boolean => rows.some((cells) => cells.includes(''));
/** In points, above what begins something new. */
export const gapAbove = (kind: PrintedBlock['kind']): number => (kind === 'heading' ? 10 : kind === 'strong' ? 6 : 0);

/** The items of a list stand together. */
export const gapBelow = (block: PrintedBlock): number =>
  block.kind === 'title' ? 10 : 'indented' in block && block.indented ? 2 : 5;

/** Whether it would be lost at the foot of a page, without what follows. */
export const leadsOn = ({ kind }: PrintedBlock, next: PrintedBlock | undefined): boolean =>
  kind === 'heading' ||
  kind === 'strong' ||
  (kind === 'plain' && next?.kind === 'table') ||
  next?.kind === 'room' ||
  next?.kind === 'lines';

interface SetOut {
  readonly lines: readonly string[];
  /** How many rows of figures pupils write below. */
  readonly rows: number;
}
const rowsOfText = 3;

/** `4528 + 739` as it is written to be worked out; a division has its divisor beside it. */
export function setOut(typed: string): SetOut {
  // « 5943 ÷ 27 (à 1/100 près) »
  const [, operation = typed, note] = /^([^()]*)(\([^()]*\))\s*$/.exec(typed) ?? [];
  // Blanks belong to the numbers here: named apart as well, a hundred of them would take minutes.
  const found = /^([\d\s.,]+)([+×x*÷:−-])([\d\s.,]+)(?:=\s*)?$/.exec(operation) ?? [];
  const [, first, sign, second] = found.map((piece) => piece.trim());
  if (!first || !sign || !second) return { lines: [typed], rows: rowsOfText };
  const [upper, lower] = [first, second].map((number) => number.replaceAll(/\D/g, '').length) as [number, number];
  if ('÷:'.includes(sign))
    // each figure of the quotient takes a product and a rest
    return {
      lines: [`${first} | ${second}`, ...(note ? [note] : [])],
      rows: 2 * Math.max(1, upper - lower + 1) + (note ? 4 : 0),
    };
  const isProduct = '×x*'.includes(sign);
  return {
    lines: [first, `${sign} ${second}`, '_'.repeat(7), ...(note ? [note] : [])],
    rows: isProduct && lower > 1 ? lower + 1 : 1,
  };
}

/** Operations side by side, with room below for the longest. */
export function operations(all: readonly string[]): readonly PrintedBlock[] {
  const known = all.map(setOut);
  return [
    { kind: 'columns', columns: known.map(({ lines }) => lines), align: 'right' },
    { kind: 'room', rows: Math.max(1, ...known.map(({ rows }) => rows)) },
  ];
}
