import { memo } from 'react';
import { EntryCell } from './EntryCell';
import css from './EntryRow.module.css';
import type { Typing } from './typing';

interface EntryRowProps {
  /** Its place in the list, from 0. */
  place: number;
  /** At the left, such as the pupil's number. */
  lead?: string | undefined;
  name: string;
  /** Below the name of a pupil whom another one is called like. */
  born?: string | undefined;
  mark: number | undefined;
  /** A mark that is not here may exist. */
  unknown: boolean | undefined;
  /** After the mark: the total, where it differs from row to row. */
  total?: string | undefined;
  typing: Typing | undefined;
  onChoose: (place: number) => void;
  testId: string;
}

/** Drawn again only when something in it changes. */
export const EntryRow = memo(function EntryRow(given: EntryRowProps) {
  const { place, lead, name, born, mark, unknown, total, typing, onChoose, testId } = given;
  return (
    <button
      type="button"
      className={css.row}
      aria-current={typing ? true : undefined}
      data-testid={testId}
      onClick={() => onChoose(place)}
    >
      {lead && <span className={css.lead}>{lead}</span>}
      <span className={css.name} data-namesake={born && true}>
        {born ? (
          <>
            <span>{name}</span>
            <span>{born}</span>
          </>
        ) : (
          name
        )}
      </span>
      <EntryCell mark={mark} unknown={unknown} typing={typing} />
      {total && <span className={css.total}>{total}</span>}
    </button>
  );
});
