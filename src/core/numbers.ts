/** `12,5`; a whole number without decimals. */
export const frenchNumber = (value: number): string => String(value).replace('.', ',');

/** A number typed with a comma or a point; nothing where it is none. */
export function readNumber(text: string): number | undefined {
  const trimmed = text.trim().replace(',', '.');
  return /^[+-]?(\d+(\.\d*)?|\.\d+)$/.test(trimmed) ? Number(trimmed) : undefined;
}

export interface NumberKind {
  readonly whole?: boolean | undefined;
  /** `5.625` is a little more than five, and not thousands. */
  readonly decimalPoint?: boolean | undefined;
}
/**
 * What stands in a number field: `1 250,5 F` whatever the blank, `1.500` for one thousand five hundred, `6,` on the way to
 * `6,25`. `null` while it is empty; nothing where it is no number.
 */
export function typedNumber(text: string, { whole, decimalPoint }: NumberKind = {}): number | null | undefined {
  const typed = text.replace(/F(\s*CFA)?\s*$/i, '').replace(/\s/g, '');
  if (typed === '') return null;
  const isGrouped = !decimalPoint && /^-?[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/.test(typed);
  const value = readNumber(isGrouped ? typed.replaceAll('.', '') : typed);
  return whole && !(Number.isInteger(value) && value! >= 0) ? undefined : value;
}
/** What is said beside a number field; nothing while all is well. */
export const numberProblem = (text: string, kind: NumberKind = {}): string | undefined =>
  typedNumber(text, kind) === undefined
    ? `« ${text.trim()} » n'est pas un nombre${kind.whole && typedNumber(text) !== undefined ? ' entier' : ''}.`
    : undefined;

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
