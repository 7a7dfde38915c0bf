import type { Day } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { classWeeksOfMonth, schoolYearEnd, type ClassWeek, type SchoolYearCalendar } from '../../calendar';

/** From the month in which the year begins to that in which it ends: `2026-09`. */
export function monthsOfSchoolYear(year: SchoolYearCalendar): readonly string[] {
  const end = schoolYearEnd(year).slice(0, 7);
  const months: string[] = [];
  for (let month = year.rentree.slice(0, 7); month <= end; month = nextMonth(month)) months.push(month);
  return months;
}

function nextMonth(month: string): string {
  const [year, number] = month.split('-').map(Number) as [number, number];
  return number === 12 ? `${year + 1}-01` : `${year}-${String(number + 1).padStart(2, '0')}`;
}

export const weeksOfMonth = (year: SchoolYearCalendar, month: string): readonly ClassWeek[] =>
  classWeeksOfMonth(year, Number(month.slice(5)));

/** When the class works on a week of the programme. */
export function calendarWeekOf(year: SchoolYearCalendar, week: number): ClassWeek | undefined {
  for (const month of monthsOfSchoolYear(year)) {
    const found = weeksOfMonth(year, month).find(({ number }) => number === week);
    if (found) return found;
  }
  return undefined;
}

const dayMonth = (day: Day): string => formatShortDate(day).slice(0, 5);
/** `du 05/10 au 09/10` */
export const weekDates = ({ firstClassDay, lastClassDay }: ClassWeek): string =>
  `du ${dayMonth(firstClassDay)} au ${dayMonth(lastClassDay)}`;
