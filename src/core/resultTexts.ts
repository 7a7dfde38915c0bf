/**
 * `12.35`: half up on the decimals that a teacher sees. An average that ends in 5 may be stored as …4999: nine decimals
 * tell what it is.
 */
export function formatTwoDecimals(value: number): string {
  if (!(Math.abs(value) < 1e21)) return String(value);
  return roundedHalfUp(value, 2);
}

/** `12,35`, as averages are shown; `absent` where there is no number. */
export const formatDecimalComma = (value: unknown, absent = '-'): string =>
  typeof value === 'number' ? formatTwoDecimals(value).replace('.', ',') : absent;

/** `14`, `12,5`: marks and totals; `absent` where there is no number. */
export function formatMark(value: unknown, absent = '-'): string {
  if (typeof value !== 'number') return absent;
  return Number.isInteger(value) ? String(value) : roundedHalfUp(value, 1).replace('.', ',');
}

function roundedHalfUp(value: number, decimals: number): string {
  const [whole, fraction] = Math.abs(value).toFixed(9).split('.') as [string, string];
  const up = fraction[decimals]! >= '5' ? 1n : 0n;
  const digits = String(BigInt(whole + fraction.slice(0, decimals)) + up).padStart(decimals + 1, '0');
  const sign = value < 0 && /[1-9]/.test(digits) ? '-' : '';
  return `${sign}${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`;
}

/** The letters of a rank: `1re` for a girl, `1er`, `3ᵉ`. Documents give `e`, which every font has. */
export const rankEnding = (rank: number, sex: string | null | undefined, others = 'ᵉ'): string =>
  rank !== 1 ? others : sex === 'F' ? 're' : 'er';

/** `1re`, `1er`, `3ᵉ`, as screens show a rank. */
export const rankWords = (rank: number, sex: string | null | undefined): string => `${rank}${rankEnding(rank, sex)}`;
