/** A piece of a text whose underlined words stand between `__` and `__`. */
export interface UnderlineToken {
  readonly text: string;
  /** Of the word itself, without its marks. */
  readonly start: number;
  readonly end: number;
  readonly underlined: boolean;
  readonly isWord: boolean;
}

const mark = '__';

/**
 * What is underlined begins and ends with a word, and its marks stand outside of others: « 7 + __ = 12 », « m__t__n » and
 * « Je ______ » are gaps to fill in.
 */
const underlinedWords = String.raw`(?<![\p{L}\p{N}_])__(?=[«"“(]?\s?[\p{L}\p{N}'’-])([^_\n]+?)(?<=[\p{L}\p{N}'’.,;:!?…»"”)-])__(?![\p{L}\p{N}_])`;
const tokens = new RegExp(String.raw`${underlinedWords}|([\p{L}\p{N}'’-]+)|([^\p{L}\p{N}_]+|_+)`, 'gu');

/** Underlined groups of words, words, and what stands between them. */
export const tokenizeUnderlines = (body: string): readonly UnderlineToken[] =>
  [...body.matchAll(tokens)].map(({ 0: whole, 1: inside, 2: word, index }) =>
    inside === undefined
      ? { text: whole, start: index, end: index + whole.length, underlined: false, isWord: word !== undefined }
      : { text: inside, start: index + 2, end: index + 2 + inside.length, underlined: true, isWord: true },
  );

/** Underlines the word between these places, or takes its line away. */
export function toggleUnderline(body: string, start: number, end: number): string {
  if (start < 0 || end > body.length || start >= end) return body;
  const [before, word, after] = [body.slice(0, start), body.slice(start, end), body.slice(end)];
  return before.endsWith(mark) && after.startsWith(mark)
    ? before.slice(0, -2) + word + after.slice(2)
    : before + mark + word + mark + after;
}
