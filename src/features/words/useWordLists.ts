/*
 * Holds two word lists for a tool in React state and in the preferences. A change goes through
 * `keep`, which updates the screen at once and stores the list without waiting for the write.
 */
import { useState } from 'react';
import { useApp } from '../../app';

const mostRecent = 8;

export interface WordLists {
  /** Newest first. */
  readonly recent: readonly string[];
  readonly favourites: readonly string[];
  remember(word: string): void;
  toggleFavourite(word: string): void;
}

/** The words that the teacher looked up last and those that were marked, kept on this phone for each tool. */
export function useWordLists(tool: 'dictionnaire' | 'conjugueur'): WordLists {
  const { preferences } = useApp().platform;
  // The stored list is read on the first render only, so `tool` must stay the same while the
  // component is mounted.
  const useList = (key: string) => {
    const [words, setWords] = useState(() => preferences.getList(key) ?? []);
    const keep = (next: readonly string[]) => {
      setWords(next);
      void preferences.setList(key, next);
    };
    return [words, keep] as const;
  };
  const [recent, keepRecent] = useList(`${tool}_recents`);
  const [favourites, keepFavourites] = useList(`${tool}_favoris`);
  // A word already there moves to the front instead of appearing twice: `b` on [a, b, c] gives [b,
  // a, c].
  const first = (word: string, words: readonly string[]) => [word, ...words.filter((other) => other !== word)];
  return {
    recent,
    favourites,
    remember: (word) => keepRecent(first(word, recent).slice(0, mostRecent)),
    toggleFavourite: (word) =>
      keepFavourites(
        favourites.includes(word) ? favourites.filter((other) => other !== word) : first(word, favourites),
      ),
  };
}
