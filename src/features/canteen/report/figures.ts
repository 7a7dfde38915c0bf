import { groupThousands, readNumber } from '../../../core/numbers';

/** Halves go away from zero: -2,5 gives -3. */
export const roundHalfAway = (value: number): number => Math.sign(value) * Math.round(Math.abs(value)) + 0;
export const roundToCents = (value: number): number => roundHalfAway(value * 100) / 100;

/** `22 800`, `1 234,5`, with two decimals at most; nothing for what is no number. */
export function formatCanteenNumber(value: number | null | undefined): string {
  if (value === null || value === undefined || !Number.isFinite(value)) return '';
  const rounded = roundToCents(value);
  const digits = Math.abs(rounded)
    .toFixed(2)
    .replace(/\.?0+$/, '')
    .replace('.', ',');
  return `${rounded < 0 ? '-' : ''}${groupThousands(digits)}`;
}

/** A number as people write it: `1 250,5`, whatever the blank. */
export const parseLenientNumber = (text: string): number | undefined => readNumber(text.replace(/\s/g, ''));
