/** The telephone numbers in a free text, each once, in order: the digits of the international form. */
export function extractPhoneNumbers(text: string | null | undefined): string[] {
  const found = text?.match(/(?:\+|00)?\d[\d\s.\-()]{6,}\d/g) ?? [];
  return [...new Set(found.map(normalisePhoneNumber).filter((number) => number !== undefined))];
}

/** What is told of digits that are no number, most often one too few. */
export const phoneNumberProblem = (text: string): string | undefined =>
  /\d/.test(text) && extractPhoneNumbers(text).length === 0 ? '10 chiffres attendus (ex. 07 01 02 03 04).' : undefined;

/** The same, where they would take the place of a whole number: what is sent to a parent would go there, or nowhere. */
export const replacedNumberProblem = (before: string, typed: string): string | undefined =>
  before && !phoneNumberProblem(before) ? phoneNumberProblem(typed) : undefined;

/** `07 01 02 03 04` and `+225 07…` both give `2250701020304`; a number that is neither national nor international, nothing. */
function normalisePhoneNumber(written: string): string | undefined {
  const digits = written.replace(/\D/g, '').slice(written.startsWith('00') ? 2 : 0);
  if (/^(\+|00)/.test(written)) return digits.length >= 8 && digits.length <= 15 ? digits : undefined;
  if (digits.length === 10) return `225${digits}`;
  return digits.length === 13 && digits.startsWith('225') ? digits : undefined;
}
