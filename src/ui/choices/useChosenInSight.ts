import { useEffect, useRef, type RefObject } from 'react';

/**
 * For the element around a line of choices that scrolls: the chosen one comes to its middle, again whenever `widths`,
 * which tells of all that moves it, has changed.
 */
export function useChosenInSight(chosen: unknown, widths?: unknown): RefObject<HTMLDivElement | null> {
  const around = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const line = around.current!.firstElementChild!;
    const choice = line.querySelector('[data-selected]')?.getBoundingClientRect();
    if (choice)
      line.scrollLeft += choice.left - line.getBoundingClientRect().left - (line.clientWidth - choice.width) / 2;
  }, [chosen, widths]);
  return around;
}
