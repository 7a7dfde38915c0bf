import { useCallback, useState, type ReactNode } from 'react';
import css from './FoundWeeks.module.css';
import type { WeekGroup } from './weeks';

/** Fill a screen. */
const first = 12;
const more = 40;

interface FoundWeeksProps {
  weeks: readonly WeekGroup[];
  children: (week: WeekGroup) => ReactNode;
}

/** A short search finds half of the year: what fills the screen is drawn, the rest as the teacher comes to it. */
export function FoundWeeks({ weeks, children }: FoundWeeksProps) {
  const [drawn, setDrawn] = useState({ of: weeks, entries: first });
  const entries = drawn.of === weeks ? drawn.entries : first;
  const shown = upTo(weeks, entries);
  const watch = useCallback(
    (end: HTMLElement) => {
      const seen = new IntersectionObserver((changes) => {
        if (changes.some(({ isIntersecting }) => isIntersecting)) setDrawn({ of: weeks, entries: entries + more });
      });
      seen.observe(end);
      return () => seen.disconnect();
    },
    [weeks, entries],
  );
  return (
    <>
      {shown.map(children)}
      {shown.length < weeks.length && <span ref={watch} className={css.end} />}
    </>
  );
}

/** As many weeks as hold so many entries. */
function upTo(weeks: readonly WeekGroup[], most: number): readonly WeekGroup[] {
  let entries = 0;
  const end = weeks.findIndex((week) => (entries += week.entries.length) >= most);
  return end < 0 ? weeks : weeks.slice(0, end + 1);
}
