/**
 * Squared paper as text, a row after the other: `.` is a square, `#` a black one, `|` the axis between two columns, a
 * blank no square at all; capital letters and figures name rows and columns, other signs stand in their square. What
 * follows the last `/` names the figure to whoever changes the test.
 */
export const squares = (name: string, rows: readonly string[]): string => `carreaux/${rows.join(',')}/${name}`;

export interface Square {
  readonly text: string;
  readonly kind: 'square' | 'black' | 'none';
  /** Whether the axis runs along its right side. */
  readonly axis: boolean;
}

/** As many rows and columns as a page has room for: a figure may come from anywhere, and each of its squares is drawn. */
const most = 34;

/** Nothing where the figure is another one. */
export function readSquares(figure: string): readonly (readonly Square[])[] {
  const [, rows] = /^carreaux\/([^/]*)\//.exec(figure) ?? [];
  return (
    rows
      ?.split(',', most)
      .map((row) => Array.from(row.slice(0, 2 * most).matchAll(/([^|])(\|?)/gu), squareOf).slice(0, most)) ?? []
  );
}

const squareOf = ([, sign = '', axis]: RegExpMatchArray): Square => ({
  text: /[.# ]/.test(sign) ? '' : sign,
  kind: sign === '#' ? 'black' : /[A-Z\d ]/.test(sign) ? 'none' : 'square',
  axis: axis === '|',
});
