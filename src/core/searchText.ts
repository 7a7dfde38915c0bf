const plain: Readonly<Record<string, string>> = {
  ...lettersOf('àâäé èêë îï ôö ùûü ç', 'aaae eee ii oo uuu c'),
  ...lettersOf('ÉÈÊ À Ç Ô Î', 'EEE A C O I'),
};

/** Only the accented letters that French names hold; others such as `Ë`, `Ù` and `œ` stay. */
export const removeAccents = (text: string): string => replaceLetters(text, plain);

const searched: Readonly<Record<string, string>> = {
  ...lettersOf('àâäá éèêë îïí ôöó ùûüú ç’', "aaaa eeee iii ooo uuuu c'"),
  œ: 'oe',
  æ: 'ae',
};

/** What the application's search compares: without case, accents and doubled blanks. */
export const normaliseSearchText = (text: string): string =>
  replaceLetters(text.toLowerCase(), searched).replace(/\s+/g, ' ').trim();

const folded: Readonly<Record<string, string>> = lettersOf(
  "'’- àâäáãå ç éèêë íìîï ñ óòôöõ úùûü ýÿ œæ",
  '    aaaaaa c eeee iiii n ooooo uuuu yy oa',
);

/** Names as lists of pupils compare them: `N'Guessan` gives `n guessan`. */
export const foldForSearch = (text: string): string =>
  replaceLetters(text.toLowerCase(), folded).replace(/\s+/g, ' ').trim();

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

function lettersOf(from: string, to: string): Record<string, string> {
  return Object.fromEntries(Array.from(from, (letter, index) => [letter, to[index]!]));
}

const replaceLetters = (text: string, table: Readonly<Record<string, string>>): string =>
  text.replace(/[^a-z0-9 ]/giu, (letter) => table[letter] ?? letter);
