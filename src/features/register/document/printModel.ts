/*
 * Turns a register and a month into plain data for printing, so that the drawing code decides
 * nothing about attendance. Each class day first gets a state; the days that are not closed then
 * feed the statistics and the choice of pupils, and the same states decide which weeks are listed.
 * Cells follow the order of the days, so both arrays are read by the same index.
 */
import type { Day } from '../../../core/clock';
import { mondayOf, type YearMonth } from '../../../core/days';
import { AppError } from '../../../core/errors';
import { isInClassOn, type AttendanceRegister, type ClosedDayType } from '../../../data/attendanceRegister';
import { cellOn, type MonthGridCell } from '../monthGrid';
import { isAhead, isCountedDay, isMonthExcluded, registerClassDaysOfMonth } from '../registerYear';
import { computeStats, type AttendanceStats, type PupilAttendance, type WeekRate } from '../statistics';

/** One month of a register as it is printed: from the first to the last day of the month, whatever the weeks. */
export interface RegisterPrintModel {
  readonly month: YearMonth;
  readonly days: readonly RegisterPrintDay[];
  readonly rows: readonly RegisterPrintRow[];
  readonly stats: AttendanceStats;
  /** `lundi` is the first class day of the week within the month. */
  readonly weeks: readonly WeekRate[];
  readonly threshold: number;
}
export interface RegisterPrintDay {
  readonly date: Day;
  /** `horsRegistre`: before the register begins or still to come, so that no call is missing. */
  readonly state: ClosedDayType | 'renseigne' | 'nonRenseigne' | 'horsRegistre';
}
export interface RegisterPrintRow {
  readonly name: string;
  readonly sex: string;
  /** One for each day. */
  readonly cells: readonly MonthGridCell[];
  /**
   * Looked up by pupil id in the statistics, hence undefined when they hold no entry for the
   * pupil.
   */
  readonly figures: PupilAttendance | undefined;
}

export function buildRegisterPrintModel(
  register: AttendanceRegister,
  month: YearMonth,
  today: Day,
): RegisterPrintModel {
  // Refused before anything is computed. It is an `AppError`, which the printing action words
  // differently from an unexpected failure.
  if (isMonthExcluded(month))
    throw new AppError(`le mois ${month} n'est pas compté dans le registre : rien à imprimer`);
  const days = registerClassDaysOfMonth(month).map((date): RegisterPrintDay => {
    const isDue = isCountedDay(date) && !isAhead(date, today);
    // A recorded call wins over the calendar; without one, a day is missing only if it is counted
    // and not still ahead. With today at 13 October, an uncalled 12 October is `nonRenseigne` and
    // 15 October `horsRegistre`.
    const open = register.calls.has(date) ? 'renseigne' : isDue ? 'nonRenseigne' : 'horsRegistre';
    // Closure has the last word: a day with both a call and a closure prints as closed and leaves
    // the calculations.
    return { date, state: register.closedDays.get(date) ?? open };
  });
  const open = openDates(days);
  const stats = computeStats(register, open);
  const figures = new Map(stats.eleves.map((pupil) => [pupil.id, pupil]));
  // One open day in class is enough for a row. A pupil who left before the month, or whose days in
  // class were all closed, gets none.
  const pupils = [...register.pupils.values()].filter((pupil) => open.some((day) => isInClassOn(pupil, day)));
  return {
    month,
    days,
    rows: pupils.map((pupil) => ({
      name: pupil.name,
      sex: pupil.sex,
      cells: days.map(({ date }) => cellOn(register, pupil, date)),
      figures: figures.get(pupil.id),
    })),
    stats,
    weeks: weeksOf(days)
      .filter((week) => week.some(({ state }) => state === 'renseigne' || state === 'nonRenseigne'))
      .map((week) => {
        // Rates are computed afresh from the week's own days. A week whose open days all lack a
        // call stays listed with 0 counted days, while one made of closed or `horsRegistre` days
        // is dropped.
        const { jours_ouvrables, taux } = computeStats(register, openDates(week));
        // The index cannot miss, because `weeksOf` creates a group together with its first day.
        return { lundi: week[0]!.date, jours_ouvrables, taux };
      }),
    threshold: register.threshold,
  };
}

/**
 * `horsRegistre` and `nonRenseigne` days pass too: open means not closed here, not called.
 */
const openDates = (days: readonly RegisterPrintDay[]): readonly Day[] =>
  days.filter(({ state }) => state !== 'ferie' && state !== 'vacances').map(({ date }) => date);
export const missingCalls = ({ days }: RegisterPrintModel): readonly Day[] =>
  days.filter(({ state }) => state === 'nonRenseigne').map(({ date }) => date);

/** The days of one week stand together. */
export function weeksOf(days: readonly RegisterPrintDay[]): readonly (readonly RegisterPrintDay[])[] {
  // Keyed by Monday even when that Monday lies in the month before: 1 and 2 October 2026 share the
  // key 28 September. A Map keeps insertion order, so days given in order yield weeks in order.
  const weeks = new Map<Day, RegisterPrintDay[]>();
  for (const day of days) {
    const monday = mondayOf(day.date);
    weeks.set(monday, [...(weeks.get(monday) ?? []), day]);
  }
  return [...weeks.values()];
}
