import { useEffect, useRef } from 'react';
import { ChoiceChips, type ChoiceChipsProps } from '../../ui/choices/ChoiceChips';

/** Chips on one line, the chosen one in sight. */
export function ChipStrip<T>(given: Omit<ChoiceChipsProps<T>, 'compact' | 'scrolls'>) {
  const strip = useRef<HTMLDivElement>(null);
  const { options, value } = given;
  useEffect(() => {
    const line = strip.current!.firstElementChild as HTMLElement;
    const chosen = line.querySelector<HTMLElement>('[data-selected]');
    if (chosen) line.scrollLeft = chosen.offsetLeft - line.offsetLeft - (line.clientWidth - chosen.offsetWidth) / 2;
  }, [options.length, value]);
  return (
    <div ref={strip}>
      <ChoiceChips {...given} compact scrolls />
    </div>
  );
}
