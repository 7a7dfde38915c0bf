/*
 * Offers the natures as rows to choose from, with the number of words beside each, and closes with
 * the chosen one as its answer.
 */
import { ListX } from 'lucide-react';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { useRoute } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import type { Dictionary } from './dictionary';
import { natures, type Nature } from './natures';
import css from './NatureSheet.module.css';

/** Answers a nature, or `all`. */
export function NatureSheet({ dictionary, current }: { dictionary: Dictionary; current: Nature | undefined }) {
  const { close } = useRoute();
  // The added first row has no value. It therefore shows as pressed when `current` is undefined,
  // carries no count, and answers `all` when tapped, so that the caller receives a string from
  // every row.
  const rows = [{ value: undefined, label: 'Tous les mots', icon: ListX, tint: 'vert' } as const, ...natures];
  return (
    <Sheet title="Filtrer par nature">
      {rows.map(({ value, label, icon, tint }) => (
        <button
          key={label}
          type="button"
          className={css.row}
          aria-pressed={value === current}
          onClick={() => close(value ?? 'all')}
        >
          <AccentIconTile icon={icon} tint={tint} size={36} />
          <span className={css.label}>{label}</span>
          {value && <span className={css.count}>{dictionary.wordsOf(value).length}</span>}
        </button>
      ))}
    </Sheet>
  );
}
