import * as list from 'virtual:dictionary';
import type { DictionaryEntry } from 'virtual:dictionary';
import { withoutPronoun } from '../../core/frenchWords';
import { normaliseSearchText } from '../../core/searchText';
import { natures, type Nature } from './natures';
import { valueAt } from '../../core/valueAt';

export type WordList = typeof list;

const mostFound = 60;

/** Its words are there at once; what it says of one is read when the word is looked up. */
export class Dictionary {
  readonly words: readonly string[];
  readonly #list: WordList;
  /** The parts that were looked into. */
  readonly #read = new Map<number, Readonly<Record<string, DictionaryEntry>>>();
  #byNature: ReadonlyMap<Nature, string[]> | undefined;
  /** Each word as it is typed without accents, from the first search on. */
  #plain: ReadonlyMap<string, string> | undefined;

  constructor(list: WordList) {
    this.#list = list;
    this.words = list.words.split('\n');
  }

  has = (word: string): boolean => this.words.includes(word);

  /** Nothing for a word that it doesn't have. */
  async entryOf(word: string): Promise<DictionaryEntry | undefined> {
    const part = this.#partOf(word);
    const read = this.#list.parts[part];
    if (read && !this.#read.has(part)) this.#read.set(part, (await read()).default);
    return this.readEntryOf(word);
  }

  /** Without waiting, where its part was looked into before. */
  readEntryOf = (word: string): DictionaryEntry | undefined => valueAt(this.#read.get(this.#partOf(word)) ?? {}, word);

  #partOf = (word: string) => Math.floor(this.words.indexOf(word) / this.#list.entriesInPart);

  /** `nom, masculin` */
  natureOf = (word: string): string => this.#natureAt(this.words.indexOf(word));

  #natureAt = (place: number) => this.#list.natures[this.#list.natureOfWords.charCodeAt(place) - 65] ?? '';

  /** Every word, or those of one nature. */
  wordsOf(nature?: Nature): readonly string[] {
    if (!nature) return this.words;
    if (!this.#byNature) {
      this.#byNature = new Map(natures.map(({ value }) => [value, []]));
      this.words.forEach((word, place) => this.#byNature!.get(groupOf(this.#natureAt(place)))!.push(word));
    }
    return this.#byNature.get(nature)!;
  }

  /**
   * The word itself, the words that begin with the text, then those that contain it. Most teachers type without accents:
   * these do not count, nor do hyphens, but words written exactly like the text come before their like.
   */
  search(text: string, nature?: Nature): readonly string[] {
    const typed = withoutPronoun(text);
    const plain = plainOf(typed);
    if (!plain) return [];
    const found = [0, 1, 2].map(() => ({ exact: [] as string[], others: [] as string[] }));
    this.#plain ??= new Map(this.words.map((word) => [word, plainOf(word)]));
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

const plainOf = (text: string): string => normaliseSearchText(text.replaceAll('-', ' '));

const distanceOf = (word: string, text: string): number =>
  word === text ? 0 : word.startsWith(text) ? 1 : word.includes(text) ? 2 : 3;

const groupOf = (nature: string): Nature =>
  natures.find(({ value }) => nature.split(',')[0] === value)?.value ?? 'autres';

export const dictionary = (): Dictionary => new Dictionary(list);
