import { ChoiceChips, type ChoiceChipsProps } from '../../ui/choices/ChoiceChips';
import { useChosenInSight } from '../../ui/choices/useChosenInSight';
import css from './ChipStrip.module.css';

type ChipStripProps<T> = Omit<ChoiceChipsProps<T>, 'compact' | 'scrolls'>;

/** Chips on one line, the chosen one in sight. */
export function ChipStrip<T>(given: ChipStripProps<T>) {
  return (
    <div ref={useChosenInSight(given.value, given.options.length)}>
      <ChoiceChips {...given} compact scrolls />
    </div>
  );
}

/** The same below the title in a page's header: what comes late in the page does not move it. */
export const HeaderChips = <T,>(given: ChipStripProps<T>) => (
  <div className={css.chips}>
    <ChipStrip {...given} />
  </div>
);
