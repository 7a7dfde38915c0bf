export { BookmarkButton } from './BookmarkButton';
export { ListenButton } from './ListenButton';
export { useLookUp } from './useLookUp';
export { useWordLists, type WordLists } from './useWordLists';
export { WordListCards } from './WordListCards';
export { WordOfTheDayCard } from './WordOfTheDayCard';
export { wordOfTheDay } from './wordOfTheDay';
export { WordRows } from './WordRows';
