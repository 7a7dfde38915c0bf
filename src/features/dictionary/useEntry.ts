import type { DictionaryEntry } from 'virtual:dictionary';
import { useLoaded, type Loaded } from '../../ui/states/useLoaded';
import type { Dictionary } from './dictionary';

/** What the dictionary says of a word. */
export const useEntry = (dictionary: Dictionary, word: string): Loaded<DictionaryEntry | undefined> =>
  useLoaded(() => dictionary.entryOf(word), { subject: word, kept: () => dictionary.readEntryOf(word) });
