/** Each letter without its accent; `œ` and `æ` stay. */
export const removeAccents = (text: string): string => text.normalize('NFD').replace(/\p{M}/gu, '');

/** A text without case, accents and doubled blanks. */
export const normaliseSearchText = (text: string): string =>
  removeAccents(text.toLowerCase())
    .replaceAll('œ', 'oe')
    .replaceAll('æ', 'ae')
    .replaceAll('’', "'")
    .replace(/\s+/g, ' ')
    .trim();

/** Signs count as blanks. Few people type the apostrophe of `N'GUESSAN`: it is found without it too. */
function searchable(text: string): string {
  const apart = wordsOf(text);
  return /['’-]/.test(text) ? `${apart} ${wordsOf(text.replace(/['’-]/g, ''))}` : apart;
}
const wordsOf = (text: string): string =>
  normaliseSearchText(text)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
/** « fiche de préparation » is what « Préparer une fiche » is about. */
const littleWords = new Set('a au aux d de des du en et l la le les ma mes mon un une'.split(' '));
const finder = (search: string) => {
  // The last one may be the beginning of a name that is still typed.
  const words = wordsOf(search)
    .split(' ')
    .filter((word, place, { length }) => place === length - 1 || !littleWords.has(word));
  return (text: string) => words.every((word) => text.includes(word));
};

/**
 * How every search of the application compares: each word of the search stands somewhere in the text, whatever the case,
 * accents and signs. A search without words finds everything.
 */
export function searchFor(search: string): (text: string) => boolean {
  const find = finder(search);
  return (text) => find(searchable(text));
}

export interface SearchEntry {
  readonly title: string;
  readonly subtitle?: string;
  /** Searched but never shown. */
  readonly keywords?: string;
}

/** The same among thousands of entries: they are read once, so that each keystroke is answered at once. */
export function searchIn<Entry extends SearchEntry>(entries: readonly Entry[]): (search: string) => Entry[] {
  const texts = entries.map(({ title, subtitle = '', keywords = '' }) =>
    searchable(`${title} ${subtitle} ${keywords}`),
  );
  return (search) => {
    const find = finder(search);
    return entries.filter((_, index) => find(texts[index]!));
  };
}
