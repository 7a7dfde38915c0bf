/** `12,5`; a whole number without decimals. */
export const frenchNumber = (value: number): string => String(value).replace('.', ',');

/** A number typed with a comma or a point; nothing where it is none. */
export function readNumber(text: string): number | undefined {
  const trimmed = text.trim().replace(',', '.');
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(trimmed) ? Number(trimmed) : undefined;
}

/** `87,5 %`; a dash where there is none. */
export const formatRate = (rate: number | undefined): string =>
  rate === undefined ? '–' : `${rate.toFixed(1).replace('.', ',')} %`;
