import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { WindowedList } from '../../ui/lists/WindowedList';
import css from './WordRows.module.css';

interface WordRowsProps {
  words: readonly string[];
  detail?: (word: string) => string;
  onOpen: (word: string) => void;
}

/** Thousands of words may follow each other. */
export const WordRows = ({ words, detail, onOpen }: WordRowsProps) => (
  <div className={css.rows}>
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
