/*
 * Draws words as tappable rows inside a `WindowedList`, which takes one row height for the whole
 * list. The word is also the row's key, so `words` must not hold the same one twice.
 */
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { WindowedList } from '../../ui/lists/WindowedList';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import css from './WordRows.module.css';

interface WordRowsProps {
  words: readonly string[];
  /**
   * Its presence alone makes the rows 62 high instead of 52, even for a word whose detail is
   * empty.
   */
  detail?: (word: string) => string;
  onOpen: (word: string) => void;
  /** Said where there are none. */
  nothing?: string;
}

/** Thousands of words may follow each other. */
export const WordRows = ({ words, detail, onOpen, nothing }: WordRowsProps) => (
  <div className={css.rows}>
    {words.length === 0 && nothing && <p className={css.nothing}>{frenchSpaces(nothing)}</p>}
    <WindowedList items={words} keyOf={(word) => word} rowHeight={detail ? 62 : 52}>
      {(word) => (
        <button type="button" className={css.row} onClick={() => onOpen(word)}>
          <span className={css.texts}>
            <span className={css.word}>{word}</span>
            {detail && <span className={css.detail}>{detail(word)}</span>}
          </span>
          <ChevronIcon />
        </button>
      )}
    </WindowedList>
  </div>
);
