/** `12,5`; a whole number without decimals. */
export const frenchNumber = (value: number): string => String(value).replace('.', ',');

/** A number typed with a comma or a point; nothing where it is none. */
export function readNumber(text: string): number | undefined {
  const trimmed = text.trim().replace(',', '.');
  return /^[+-]?(\d+(\.\d*)?|\.\d+)$/.test(trimmed) ? Number(trimmed) : undefined;
}

/**
 * A whole amount as people type it: `1 500 F` and `1.500` are 1500. Decimals at the end are left out, as their digits
 * would make a hundred times as much.
 */
export function wholeNumberIn(value: unknown): number {
  const text = typeof value === 'number' || typeof value === 'string' ? String(value) : '';
  const digits = text.replace(/[.,]\d{1,2}(?=\D*$)/, '').replace(/\D/g, '');
  const amount = Number(digits);
  return Number.isSafeInteger(amount) ? amount : 0;
}

/** `87,5 %`; a dash where there is none. */
export const formatRate = (rate: number | undefined): string =>
  rate === undefined ? '–' : `${rate.toFixed(1).replace('.', ',')} %`;

/** A share of 1 as `88 %`. */
export const formatWholePercent = (value: unknown): string =>
  typeof value === 'number' ? `${Math.round(value * 100)} %` : '–';

/** `1234567,89` in groups of three, which a no-break space keeps on one line. */
export function groupThousands(text: string, space = '\u00a0'): string {
  const [whole, ...decimals] = text.split(',');
  return [whole!.replace(/\B(?=(\d{3})+$)/g, () => space), ...decimals].join(',');
}

/** `1 exercice choisi`, `2 exercices choisis`; `several` where not all words take an "s". */
export const counted = (count: number, words: string, several = words.replace(/\S+/g, '$&s')): string =>
  `${count} ${count > 1 ? several : words}`;

export const sumOf = (numbers: readonly number[]): number => numbers.reduce((sum, number) => sum + number, 0);
