import { groupThousands } from '../../../core/numbers';

/** Halves go away from zero: -2,5 gives -3. */
export const roundHalfAway = (value: number): number => Math.sign(value) * Math.round(Math.abs(value)) + 0;
export const roundToCents = (value: number): number => roundHalfAway(value * 100) / 100;

/** `22 800`, `1 234,5`, with two decimals at most; nothing for what is no number. */
export const formatCanteenNumber = (value: number | null | undefined): string => withDecimals(value, 2);
/** The kilograms of one package, to the gram: with 0,13 for a box of 0,125 nobody finds the month's weight again. */
export const formatUnitWeight = (value: number | null | undefined): string => withDecimals(value || undefined, 3);

function withDecimals(value: number | null | undefined, decimals: number): string {
  if (value === null || value === undefined || !Number.isFinite(value)) return '';
  const rounded = roundHalfAway(value * 10 ** decimals) / 10 ** decimals;
  const digits = Math.abs(rounded)
    .toFixed(decimals)
    .replace(/\.?0+$/, '')
    .replace('.', ',');
  return `${rounded < 0 ? '-' : ''}${groupThousands(digits)}`;
}
