import { addMonths, daysBetween, shortDayMonth } from '../../../core/days';
import { classWeeksOfMonth, schoolYearEnd, type ClassWeek, type SchoolYearCalendar } from '../../calendar';

/** From the month in which the year begins to that in which it ends: `2026-09`. */
export function monthsOfSchoolYear(year: SchoolYearCalendar): readonly string[] {
  const end = schoolYearEnd(year).slice(0, 7);
  const months: string[] = [];
  for (let month = year.rentree.slice(0, 7); month <= end; month = addMonths(month, 1)) months.push(month);
  return months;
}

export const weeksOfMonth = (year: SchoolYearCalendar, month: string): readonly ClassWeek[] =>
  classWeeksOfMonth(year, Number(month.slice(5)));

/** When the class works on a week of the programme. */
export function calendarWeekOfProgrammeWeek(year: SchoolYearCalendar, week: number): ClassWeek | undefined {
  for (const month of monthsOfSchoolYear(year)) {
    const found = weeksOfMonth(year, month).find(({ number }) => number === week);
    if (found) return found;
  }
  return undefined;
}

/** `du 05/10 au 09/10 · cette semaine`. `current`: the week that is taught or prepared now. */
export function weekText({ number, firstClassDay, lastClassDay }: ClassWeek, current?: number, today = ''): string {
  const dates = `du ${shortDayMonth(firstClassDay)} au ${shortDayMonth(lastClassDay)}`;
  const ahead = number === current ? daysBetween(today, firstClassDay) : Infinity;
  // No word for a week that lies behind holidays.
  return ahead > 3 ? dates : `${dates} · ${ahead > 0 ? 'semaine prochaine' : 'cette semaine'}`;
}
