/** Each letter without its accent; `œ` and `æ` stay. */
export const removeAccents = (text: string): string => text.normalize('NFD').replace(/\p{M}/gu, '');

/** What the application's search compares: without case, accents and doubled blanks. */
export const normaliseSearchText = (text: string): string =>
  removeAccents(text.toLowerCase())
    .replaceAll('œ', 'oe')
    .replaceAll('æ', 'ae')
    .replaceAll('’', "'")
    .replace(/\s+/g, ' ')
    .trim();

/** Names as lists of pupils are searched: `N'Guessan` gives `n guessan`. */
export const foldForSearch = (text: string): string => normaliseSearchText(text.replace(/['’-]/g, ' '));

export interface SearchEntry {
  readonly title: string;
  readonly subtitle?: string;
  /** Searched but never shown. */
  readonly keywords?: string;
}

/**
 * Finds the entries in which every word of a search text stands somewhere. They are read once, so that each keystroke
 * is answered at once among thousands.
 */
export function searchIn<Entry extends SearchEntry>(entries: readonly Entry[]): (search: string) => Entry[] {
  const texts = entries.map(({ title, subtitle = '', keywords = '' }) =>
    normaliseSearchText(`${title} ${subtitle} ${keywords}`),
  );
  return (search) => {
    const words = normaliseSearchText(search).split(' ');
    return entries.filter((_, index) => words.every((word) => texts[index]!.includes(word)));
  };
}
