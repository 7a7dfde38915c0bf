import { frenchNumber, readNumber } from '../../../core/numbers';

export const keypadRows = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  [',5', '0', 'effacer'],
] as const;
export type Key = (typeof keypadRows)[number][number];

export type Typed = { readonly text: string } | { readonly refusal: string };

/** What a key makes of the mark being typed: digits, then at most one half point, never above the total. */
export function applyKey(text: string, key: string, total: number): Typed {
  const hasHalf = text.includes(',');
  if (key === ',5' && hasHalf) return { refusal: 'La note a déjà un demi-point.' };
  if (hasHalf) return { refusal: 'La note est complète : effacez pour la changer.' };
  const next = key === ',5' ? `${text || '0'},5` : text === '0' ? key : text + key;
  return (readNumber(next) ?? Infinity) <= total
    ? { text: next }
    : { refusal: `La note ne peut pas dépasser ${frenchNumber(total)}.` };
}

export const backspace = (text: string): string => text.slice(0, text.endsWith(',5') ? -2 : -1);
