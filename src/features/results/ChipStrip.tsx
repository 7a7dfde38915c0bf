import { ChoiceChips, type ChoiceChipsProps } from '../../ui/choices/ChoiceChips';
import { useChosenInSight } from '../../ui/choices/useChosenInSight';

/** Chips on one line, the chosen one in sight. */
export function ChipStrip<T>(given: Omit<ChoiceChipsProps<T>, 'compact' | 'scrolls'>) {
  return (
    <div ref={useChosenInSight(given.value, given.options.length)}>
      <ChoiceChips {...given} compact scrolls />
    </div>
  );
}
