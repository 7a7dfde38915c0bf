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

/** Nothing where the figure is another one. */
export function readSquares(figure: string): readonly (readonly Square[])[] {
  const [, rows] = /^carreaux\/([^/]*)\//.exec(figure) ?? [];
  return rows === undefined ? [] : rows.split(',').map((row) => Array.from(row.matchAll(/([^|])(\|?)/gu), squareOf));
}

const squareOf = ([, sign = '', axis]: RegExpMatchArray): Square => ({
  text: /[.# ]/.test(sign) ? '' : sign,
  kind: sign === '#' ? 'black' : /[A-Z\d ]/.test(sign) ? 'none' : 'square',
  axis: axis === '|',
});
