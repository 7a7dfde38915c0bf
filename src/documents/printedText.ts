/** The value, or dots to write on. */
export const textOrDots = (text: string): string => text.trim() || '………………………';

/** What the layout stamp of the documents' properties reads. */
export const documentTitleStamp = (kind: string): string => `presentation-validee-2026-10-22 ${kind}`;

export const pointsToMm = 0.3528;

/**
 * Millimetres that a text takes at a size in points, by the width of its kinds of letters. Word lays out with fonts that
 * the phone does not have: where both formats must agree, this estimate decides.
 */
export function estimateTextWidth(text: string, size: number, bold = false): number {
  let sum = 0;
  for (const letter of text) sum += widthOf(letter);
  return sum * (bold ? 1.08 : 1) * size * pointsToMm;
}
function widthOf(letter: string): number {
  if (letter === ' ') return 0.28;
  if (/[/.'’-]/.test(letter)) return 0.4;
  if (/[A-ZÀ-ÖØ-Þ]/.test(letter)) return 0.7;
  if (/[a-zß-öø-ÿ]/.test(letter)) return 0.58;
  return 0.62;
}

/** Lines of a bold text in a column of this many millimetres. */
export function countWrappedLines(text: string, width: number, size: number): number {
  let lines = 1;
  let line = '';
  for (const word of text.split(' ').filter((piece) => piece !== '')) {
    const longer = line ? `${line} ${word}` : word;
    if (estimateTextWidth(longer, size, true) <= width) line = longer;
    else {
      const own = estimateTextWidth(word, size, true);
      lines += (line ? 1 : 0) + (own > width ? Math.ceil(own / width) - 1 : 0);
      line = word;
    }
  }
  return lines;
}
