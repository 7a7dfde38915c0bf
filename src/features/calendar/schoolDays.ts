import { dayOf, type Day } from '../../core/clock';
import { addDays, classDaysOf, mondayOf, twoDigits } from '../../core/days';
import { evaluationNamesForLevel } from '../../core/evaluations';
import type { CalendarEvaluation, CalendarPeriod, SchoolCalendar, SchoolYearCalendar } from './schoolCalendar';

/** Days are compared as texts: `2026-10-05` sorts as it counts. */
const earliest = <T>(items: readonly T[], dayOf: (item: T) => Day): T | undefined =>
  items.reduce<T | undefined>((first, item) => (!first || dayOf(item) < dayOf(first) ? item : first), undefined);

/** The year in force: from 45 days before its first day of classes on; before all of them, the first one. */
export function schoolYearForDate(calendar: SchoolCalendar, day: Day): SchoolYearCalendar | undefined {
  const years = Object.values(calendar).sort((a, b) => (a.rentree < b.rentree ? -1 : 1));
  return years.findLast((year) => addDays(year.rentree, -45) <= day) ?? years[0];
}

export const periodContains = ({ debut, fin }: CalendarPeriod, day: Day): boolean => debut <= day && day <= fin;

export const holidayOn = (year: SchoolYearCalendar, day: Day): CalendarPeriod | undefined =>
  year.conges.find((period) => periodContains(period, day));

export const nextHoliday = (year: SchoolYearCalendar, day: Day): CalendarPeriod | undefined =>
  earliest(
    year.conges.filter(({ debut }) => debut > day),
    ({ debut }) => debut,
  );

const isSummerHoliday = ({ nom }: CalendarPeriod): boolean => nom.toLowerCase().includes('grandes');

/** The last day of the year's classes. */
export function schoolYearEnd(year: SchoolYearCalendar): Day {
  const summer = year.conges.find(isSummerHoliday);
  return summer
    ? addDays(summer.debut, -1)
    : (year.trimestres.at(-1)?.fin ?? `${Number(year.rentree.slice(0, 4)) + 1}-07-31`);
}
const isWithinSchoolYear = (year: SchoolYearCalendar, day: Day): boolean =>
  year.rentree <= day && day <= schoolYearEnd(year);

export const isHolidayWeek = (year: SchoolYearCalendar, monday: Day): boolean =>
  classDaysOf(monday).every((day) => holidayOn(year, day));

/** Counts the weeks with classes since `start`; nothing outside the year or in a week of holidays. */
export function classWeekNumber(year: SchoolYearCalendar, day: Day, start = year.rentree): number | undefined {
  const last = mondayOf(day);
  if (day < start || day > schoolYearEnd(year) || isHolidayWeek(year, last)) return undefined;
  let count = 0;
  for (let monday = mondayOf(start); monday <= last; monday = addDays(monday, 7))
    if (!isHolidayWeek(year, monday)) count++;
  return count;
}

/** How many weeks the programme of a year has; the class weeks go on after them. */
export const programmeWeeks = 32;

/** The Monday of a class week; nothing after the last one. */
export function mondayOfClassWeek(year: SchoolYearCalendar, number: number): Day | undefined {
  let count = 0;
  for (let monday = mondayOf(year.rentree); monday <= schoolYearEnd(year); monday = addDays(monday, 7))
    if (!isHolidayWeek(year, monday) && ++count === number) return monday;
  return undefined;
}

export interface ClassWeek {
  readonly number: number;
  readonly firstClassDay: Day;
  readonly lastClassDay: Day;
}

/** The class weeks that belong to a month (1 to 12): those with most of their class days in it, or as many and their Monday. */
export function classWeeksOfMonth(year: SchoolYearCalendar, month: number): readonly ClassWeek[] {
  const [rentreeYear, rentreeMonth] = year.rentree.split('-').map(Number) as [number, number];
  const civilYear = month >= rentreeMonth ? rentreeYear : rentreeYear + 1;
  const prefix = `${civilYear}-${twoDigits(month)}`;
  const weeks: ClassWeek[] = [];
  for (let monday = mondayOf(`${prefix}-01`); monday.slice(0, 7) <= prefix; monday = addDays(monday, 7)) {
    const days = classDaysIn(year, monday);
    const inside = days.filter((day) => day.startsWith(prefix)).length;
    const outside = days.length - inside;
    if (inside < outside || (inside === outside && !monday.startsWith(prefix))) continue;
    const week = classWeekFrom(year, monday);
    if (week) weeks.push(week);
  }
  return weeks;
}

const classDaysIn = (year: SchoolYearCalendar, monday: Day): readonly Day[] =>
  classDaysOf(monday).filter((day) => !holidayOn(year, day) && isWithinSchoolYear(year, day));

function classWeekFrom(year: SchoolYearCalendar, monday: Day): ClassWeek | undefined {
  const days = classDaysIn(year, monday);
  const [firstClassDay, lastClassDay] = [days[0], days.at(-1)];
  const number = firstClassDay && classWeekNumber(year, firstClassDay);
  return number && lastClassDay ? { number, firstClassDay, lastClassDay } : undefined;
}

/** The week of classes of this day; in the holidays, the one in which they go on. */
export const classWeekOf = (year: SchoolYearCalendar, day: Day): ClassWeek | undefined =>
  classWeekFrom(year, mondayOf(day)) ?? classWeekAfter(year, day);

/** When the last lessons of a day have ended. */
const evening = 17;

/** The week that is prepared at this moment: that of the day, from the evening of its last class day on the next one. */
export function classWeekToPlan(year: SchoolYearCalendar, now: Date): ClassWeek | undefined {
  const today = dayOf(now);
  const week = classWeekOf(year, today);
  const isOver = week && (now.getHours() < evening ? today : addDays(today, 1)) > week.lastClassDay;
  return (isOver && classWeekAfter(year, today)) || week;
}

/** The week in which classes go on after that of the day; nothing after the last one. */
export function classWeekAfter(year: SchoolYearCalendar, day: Day): ClassWeek | undefined {
  const end = schoolYearEnd(year);
  for (let monday = addDays(mondayOf(day), 7); monday <= end; monday = addDays(monday, 7)) {
    const week = classWeekFrom(year, monday);
    if (week) return week;
  }
  return undefined;
}

export type EvaluationGroup = 'CP1-CM1' | 'CM2';
/** Kindergarten levels have none. */
export function evaluationGroupOf(level: string): EvaluationGroup | undefined {
  const key = level.trim().toUpperCase();
  return /^(CP|CE|CM)/.test(key) ? (key.startsWith('CM2') ? 'CM2' : 'CP1-CM1') : undefined;
}
export const evaluationsOfLevel = (year: SchoolYearCalendar, level: string): readonly CalendarEvaluation[] =>
  year.evaluations[evaluationGroupOf(level) ?? ''] ?? [];

type Dated = CalendarEvaluation & { readonly date: Day };
const datedOfLevel = (year: SchoolYearCalendar, level: string): Dated[] =>
  evaluationsOfLevel(year, level)
    .filter((evaluation): evaluation is Dated => evaluation.date !== undefined)
    .sort((a, b) => (a.date < b.date ? -1 : 1));

/** The last one begun in which the class is marked: the CEPE is marked elsewhere. */
export const begunEvaluation = (year: SchoolYearCalendar, level: string, day: Day): Dated | undefined =>
  datedOfLevel(year, level).findLast(({ type, date }) => date <= day && evaluationNamesForLevel(level).includes(type));

export const nextEvaluationOfLevel = (year: SchoolYearCalendar, level: string, day: Day): Dated | undefined =>
  datedOfLevel(year, level).find(({ date }) => date >= day);
