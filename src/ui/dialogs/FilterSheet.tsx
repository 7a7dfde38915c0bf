/*
 * Lists the possible filters as rows of one sheet, with a row in front that removes the filter. A
 * tap closes the sheet with the row's value in an object, so that removing the filter, `{ value:
 * undefined }`, differs from putting the sheet away.
 */
import { ListX } from 'lucide';
import { groupThousands } from '../../core/numbers';
import type { Tint } from '../tints';
import { AccentIconTile } from '../icons/AccentIconTile';
import type { Icon } from '../icons/AppIcon';
import type { Navigator } from '../navigator';
import { useRoute } from '../navigator';
import { Sheet } from '../Sheet';
import css from './FilterSheet.module.css';

export interface FilterRow<T> {
  value: T;
  label: string;
  icon: Icon;
  tint: Tint;
  /** How many there are. */
  count?: number;
}
export interface FilterSheetProps<T> {
  title: string;
  /** The first row, which takes the filter away. */
  all: string;
  /**
   * Labels serve as React keys, so they must differ from each other and from `all`.
   */
  rows: readonly FilterRow<T>[];
  /**
   * Compared with `===`, so an object must be the same one as in its row; undefined marks the
   * first row.
   */
  current: T | undefined;
}

/** Asks for what a list is narrowed to; answers nothing where the sheet is put away. */
export const askFilter = <T,>(navigator: Navigator, given: FilterSheetProps<T>) =>
  navigator.show<{ value: T | undefined }>(<FilterSheet {...given} />);

function FilterSheet<T>({ title, all, rows, current }: FilterSheetProps<T>) {
  const { close } = useRoute();
  // Without a count no number is drawn, whereas a count of 0 in a row does appear.
  const none = { value: undefined, label: all, icon: ListX, tint: 'vert', count: undefined } as const;
  return (
    <Sheet title={title}>
      {[none, ...rows].map(({ value, label, icon, tint, count }) => (
        <button
          key={label}
          type="button"
          className={css.row}
          aria-pressed={value === current}
          onClick={() => close({ value })}
        >
          <AccentIconTile icon={icon} tint={tint} size={36} />
          <span className={css.label}>{label}</span>
          {count !== undefined && <span className={css.count}>{groupThousands(String(count))}</span>}
        </button>
      ))}
    </Sheet>
  );
}
