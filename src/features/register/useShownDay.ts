import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { addMonths, type YearMonth } from '../../core/days';
import { clampedRegisterMonth, isCountedDay, isMonthExcluded, registerYear, weekRegisterMonth } from './registerYear';

export type RegisterViewMode = 'jour' | 'mois';

interface Shown {
  readonly mode: RegisterViewMode;
  readonly today: Day;
  readonly day: Day;
  readonly month: YearMonth;
  /** Grows whenever the month's grid is to be brought to today. */
  readonly centred: number;
}

/** Which day and month the register's screen shows, from today on. */
export function useShownDay() {
  const { clock, lifecycle } = useApp().platform;
  const [shown, setShown] = useState((): Shown => {
    const today = clock.today();
    return { mode: 'jour', today, day: today, month: clampedRegisterMonth(today), centred: 0 };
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
    (day: Day) => setShown((was) => ({ ...was, day, month: isCountedDay(day) ? weekRegisterMonth(day) : was.month })),
    [],
  );
  const goToMonth = (month: YearMonth) =>
    canShowMonth(month) && setShown((was) => ({ ...was, month, centred: was.centred + 1 }));
  return {
    ...shown,
    /** The month that documents are made for. */
    monthInView: shown.mode === 'mois' ? shown.month : weekRegisterMonth(shown.day),
    /** The month whose figures are shown. */
    monthOfFigures: shown.mode === 'jour' && isCountedDay(shown.day) ? weekRegisterMonth(shown.day) : shown.month,
    goToDay,
    setViewMode: (mode: RegisterViewMode) => setShown((was) => ({ ...was, mode, centred: was.centred + 1 })),
    changeShownMonth: (direction: -1 | 1) => goToMonth(addMonths(shown.month, direction)),
    showCurrentMonth: () => goToMonth(clampedRegisterMonth(shown.today)),
  };
}
export type ShownDay = ReturnType<typeof useShownDay>;

export const canShowMonth = (month: YearMonth): boolean => !isMonthExcluded(month) && month <= registerYear.lastMonth;
