/*
 * Shows one mark in a row, either at rest or as the cell being entered. Only the latter listens to
 * the typed text, so a key leaves the other cells alone.
 */
import { frenchNumber } from '../../../core/numbers';
import { useNotifier } from '../../../ui/navigator';
import css from './EntryCell.module.css';
import type { Typing } from './typing';

interface EntryCellProps {
  mark: number | undefined;
  unknown: boolean | undefined;
  /** Only of the cell that is being entered. */
  typing: Typing | undefined;
}

/**
 * The "|| undefined" drops the attribute: React would write a false data attribute as "false",
 * which a bare attribute selector still matches.
 */
export const EntryCell = ({ mark, unknown, typing }: EntryCellProps) =>
  typing ? (
    <CurrentCell mark={mark} typing={typing} />
  ) : (
    <span className={css.cell} data-empty={mark === undefined || undefined}>
      {mark === undefined ? (unknown ? '?' : '–') : frenchNumber(mark)}
    </span>
  );

/** The only part of the list that a key draws again. */
function CurrentCell({ mark, typing }: { mark: number | undefined; typing: Typing }) {
  // While nothing is typed, the saved mark stays visible.
  const typed = useNotifier(typing.text);
  return (
    <span
      className={css.cell}
      data-column
      data-current
      data-typed={typed !== '' || undefined}
      data-refused={typing.isRefused || undefined}
    >
      {typed || (mark === undefined ? '' : frenchNumber(mark))}
    </span>
  );
}
