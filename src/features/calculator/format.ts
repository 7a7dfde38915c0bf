import { groupThousands } from '../../core/numbers';

export const errorText = 'Erreur';

/**
 * Twelve significant digits, and fifteen decimals at most: what the machine's own arithmetic adds behind them is never
 * seen (`0,1 + 0,2` gives `0,3`).
 */
export function formatCalculatorNumber(value: number, grouped = true): string {
  if (!Number.isFinite(value)) return errorText;
  const rounded = Number(value.toPrecision(12));
  const text = Math.abs(rounded) < 1 ? rounded.toFixed(15).replace(/\.?0+$/, '') : String(rounded);
  const shown = text === '-0' ? '0' : text.replace('.', ',');
  return grouped ? groupThousands(shown) : shown;
}
