const usual = 11;
const least = 5;
const pointsOfCentimetre = 28.3465;
/** What the words of the narrow column leave free on both sides, in points. */
export const strategyMargin = 1.5;

/** The size, in points, at which the longest word of a strategy fits a column of `width` centimetres. */
export function strategySize(text: string, width: number): number {
  const longest = Math.max(...text.split(/[\s/]+/).map(widthOf));
  const room = width * pointsOfCentimetre - 2 * strategyMargin - 1;
  return longest === 0 ? usual : Math.min(usual, Math.max(least, room / longest));
}

/** In sizes of the serif font, rather too wide than too narrow. */
const widthOf = (word: string): number => Array.from(word).reduce((sum, letter) => sum + letterWidth(letter), 0);
function letterWidth(letter: string): number {
  if (/[mwMWœ]/.test(letter)) return 0.85;
  if (/[ijlt.,;:'’]/.test(letter)) return 0.3;
  if (/[acéèesz]/.test(letter)) return 0.45;
  return /\p{Lu}/u.test(letter) ? 0.73 : 0.5;
}
