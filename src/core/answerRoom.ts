/** In how many lines a pupil writes these answers: sentences begin on a line of their own, words follow each other. */
export function linesFor(answers: readonly string[]): number {
  const sentences = answers.flatMap((answer) => answer.split(/(?<=[.?!]) (?=[\p{Lu}\d])/u));
  const lines = /[.?!]$/.test(sentences[0] ?? '') ? sentences : [answers.join(' ; ')];
  return Math.min(
    10,
    lines.reduce((sum, text) => sum + Math.ceil(text.length / lettersInLine), 0),
  );
}
/** Of a pupil's hand. */
const lettersInLine = 45;

/** « Construis ce triangle, puis calcule le périmètre. » : `triangle` is drawn, beside what is written. */
export const drawnIn = (story: string): string | undefined =>
  /(?<!on )\b(?:construis|trace|dessine) (?:ce |l'|la |le |un |son )(\p{L}+)/iu.exec(story)?.[1];
