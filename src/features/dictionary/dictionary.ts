import type { App } from '../../app';
import { normaliseSearchText } from '../../core/searchText';
import { natures, type Nature } from './natures';

export interface DictionaryEntry {
  readonly nature?: string;
  readonly genre?: string;
  readonly definitions?: readonly string[];
  readonly exemples?: readonly string[];
  readonly synonymes?: readonly string[];
  readonly contraires?: readonly string[];
  readonly famille?: readonly string[];
}

const mostFound = 60;

/**
 * Made of its file, which has one entry per line, in the order of the words: each is read when it is looked at, since
 * thousands at once keep a slow phone busy.
 */
export class Dictionary {
  readonly words: readonly string[];
  readonly #lines: readonly string[];
  #byNature: ReadonlyMap<Nature, string[]> | undefined;
  /** Each word as it is typed without accents, from the first search on. */
  #plain: ReadonlyMap<string, string> | undefined;

  constructor(file: string) {
    this.#lines = file.split('\n').filter((line) => line.startsWith('"'));
    this.words = this.#lines.map((line) => line.slice(1, line.indexOf('"', 1)));
  }

  has = (word: string): boolean => this.words.includes(word);

  entryOf(word: string): DictionaryEntry | undefined {
    const line = this.#lines[this.words.indexOf(word)];
    return line && JSON.parse(`{${line.replace(/,\s*$/, '')}}`)[word];
  }

  /** Every word, or those of one nature. */
  wordsOf(nature?: Nature): readonly string[] {
    if (!nature) return this.words;
    if (!this.#byNature) {
      this.#byNature = new Map(natures.map(({ value }) => [value, []]));
      this.words.forEach((word, place) => this.#byNature!.get(natureOf(this.#lines[place]!))!.push(word));
    }
    return this.#byNature.get(nature)!;
  }

  /**
   * The word itself, the words that begin with the text, then those that contain it. Most teachers type without accents:
   * these do not count, but words written exactly like the text come before their like. « se moquer » stands under
   * « moquer ».
   */
  search(text: string, nature?: Nature): readonly string[] {
    const typed = text
      .trim()
      .toLowerCase()
      .replace(/^(se\s+|s['’]\s*)(?=\p{L})/u, '');
    const plain = normaliseSearchText(typed);
    if (!plain) return [];
    const found = [0, 1, 2].map(() => ({ exact: [] as string[], others: [] as string[] }));
    this.#plain ??= new Map(this.words.map((word) => [word, normaliseSearchText(word)]));
    for (const word of this.wordsOf(nature)) {
      const distance = distanceOf(this.#plain.get(word)!, plain);
      const group = found[distance];
      if (group) (distanceOf(word, typed) === distance ? group.exact : group.others).push(word);
    }
    return found.flatMap(({ exact, others }) => [...exact, ...others]).slice(0, mostFound);
  }

  neighbourWords(word: string): { previous?: string | undefined; next?: string | undefined } {
    const place = this.words.indexOf(word);
    return place < 0 ? {} : { previous: this.words[place - 1], next: this.words[place + 1] };
  }
}

const distanceOf = (word: string, text: string): number =>
  word === text ? 0 : word.startsWith(text) ? 1 : word.includes(text) ? 2 : 3;

function natureOf(line: string): Nature {
  const own = /"nature":\s*"([^"]*)"/.exec(line)?.[1]?.toLowerCase();
  return natures.find(({ value }) => value === own)?.value ?? 'autres';
}

/** `nom, masculin` */
export const natureText = ({ nature = '', genre }: DictionaryEntry): string =>
  (genre ? `${nature}, ${genre}` : nature).toLowerCase();

/** Read when it is first opened; a reading that failed is tried again at the next opening. */
export const dictionary = ({ platform }: App) => {
  let loaded: Promise<Dictionary> | undefined;
  return {
    load: (): Promise<Dictionary> =>
      (loaded ??= platform
        .readAsset('data/dictionnaire_5000.json')
        .then((text) => new Dictionary(text))
        .catch((failure: unknown) => {
          loaded = undefined;
          throw failure;
        })),
  };
};
