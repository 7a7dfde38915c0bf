import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { addMonths, monthOfDay, type YearMonth } from '../../core/days';
import { isAhead, weekRegisterMonth, type RegisterYear } from './registerYear';

export type RegisterViewMode = 'jour' | 'mois';

interface Shown {
  readonly mode: RegisterViewMode;
  readonly today: Day;
  readonly day: Day;
  readonly month: YearMonth;
  /** Grows whenever the month's grid is to be brought to today. */
  readonly centred: number;
}

/** Which day and month the register's screen shows, from today on; of a year that is over, its last one. */
export function useShownDay(year: RegisterYear) {
  const { clock, lifecycle } = useApp().platform;
  const [shown, setShown] = useState((): Shown => {
    const today = clock.today();
    const mode = today > year.lastDay ? 'mois' : 'jour'; // nobody takes a call any more
    return { mode, today, day: year.dayToOpen(today), month: year.clampedMonth(today), centred: 0 };
  });
  // A phone left on the register overnight shows the new day in the morning.
  useEffect(
    () =>
      lifecycle.onResumed(() => {
        const today = clock.today();
        setShown((was) =>
          was.today === today ? was : { ...was, today, day: was.day === was.today ? today : was.day },
        );
      }),
    [clock, lifecycle],
  );
  const goToDay = useCallback(
    (day: Day) => setShown((was) => ({ ...was, day, month: year.counts(day) ? weekRegisterMonth(day) : was.month })),
    [year],
  );
  const goToMonth = (month: YearMonth) =>
    year.hasMonth(month) && setShown((was) => ({ ...was, month, centred: was.centred + 1 }));
  const isCurrentMonth = year.counts(shown.today) && shown.month === year.clampedMonth(shown.today);
  return {
    ...shown,
    year,
    isCurrentMonth,
    /** The call of the day shown can be taken. */
    canCall: !isAhead(shown.day, shown.today),
    /** The month that documents are made for, as the head names it: a day stands in its own month, whatever its week. */
    monthInView: shown.mode === 'jour' ? monthOfDay(shown.day) : shown.month,
    /** The month whose figures are shown. */
    monthOfFigures: shown.mode === 'jour' && year.counts(shown.day) ? weekRegisterMonth(shown.day) : shown.month,
    goToDay,
    setViewMode: (mode: RegisterViewMode) => setShown((was) => ({ ...was, mode, centred: was.centred + 1 })),
    changeShownMonth: (direction: -1 | 1) => goToMonth(addMonths(shown.month, direction)),
    showCurrentMonth: () => goToMonth(year.clampedMonth(shown.today)),
  };
}
export type ShownDay = ReturnType<typeof useShownDay>;
