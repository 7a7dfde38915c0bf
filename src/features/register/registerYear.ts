import { isImpossibleDay, type Day } from '../../core/clock';
import {
  addDays,
  classDaysOf,
  isClassDay,
  lastDayOf,
  mondayOf,
  monthOfDay,
  weekday,
  type YearMonth,
} from '../../core/days';
import { daysOfSchoolYear, schoolYearOf } from '../../core/schoolYears';
import { RegisterRuleError } from '../../data/attendanceRegister';

export function classDaysOfWeek(monday: Day): readonly Day[] {
  if (weekday(monday) !== 1) throw new RegisterRuleError(`${monday} n'est pas un lundi`);
  return classDaysOf(monday);
}

/** Its own month; the last days of August that share a week with September belong to September. */
export function registerMonthOf(day: Day): YearMonth {
  const [month, soon] = [monthOfDay(day), monthOfDay(addDays(day, 4))];
  return soon.endsWith('-09') ? soon : month;
}
/** A register month is made of whole weeks: each belongs to the month of its Monday. */
export const weekRegisterMonth = (day: Day): YearMonth => registerMonthOf(mondayOf(day));

/** In August there is no class, and in September classes settle in: nothing of them is counted. */
export const isMonthExcluded = (month: YearMonth): boolean => month.endsWith('-08') || month.endsWith('-09');

export function monthMondays(month: YearMonth): readonly Day[] {
  const mondays: Day[] = [];
  for (let monday = mondayOf(`${month}-01`); monday <= lastDayOf(month); monday = addDays(monday, 7))
    if (registerMonthOf(monday) === month) mondays.push(monday);
  return mondays;
}

/** Whether a register counts this day's week, whatever its year. */
export const isCountedDay = (day: Day): boolean => !isMonthExcluded(weekRegisterMonth(day));

/** Whether a day is still to come. The date of an emptied battery, years ago, tells it of none. */
export const isAhead = (day: Day, today: Day): boolean => day > today && !isImpossibleDay(today);

export type RegisterYear = ReturnType<typeof registerYear>;

/** What the register of a class covers: its own school year, counted from October to July. */
export function registerYear(ofClass: string) {
  const schoolYear = schoolYearOf(ofClass);
  const { first: firstDay, last: lastDay } = daysOfSchoolYear(schoolYear);
  const [firstMonth, lastMonth] = [`${firstDay.slice(0, 4)}-10`, `${lastDay.slice(0, 4)}-07`];
  const hasMonth = (month: YearMonth): boolean => firstMonth <= month && month <= lastMonth;
  const counts = (day: Day): boolean => hasMonth(weekRegisterMonth(day));
  /** The class day before or after, closed ones included; nothing at the ends of the year. */
  const neighbourClassDay = (from: Day, direction: -1 | 1): Day | undefined => {
    const start = from < firstDay ? addDays(firstDay, -1) : from > lastDay ? addDays(lastDay, 1) : from;
    for (let day = addDays(start, direction); firstDay <= day && day <= lastDay; day = addDays(day, direction))
      if (isClassDay(day) && counts(day)) return day;
    return undefined;
  };
  return {
    ...{ schoolYear, firstDay, lastDay, firstMonth, hasMonth, counts, neighbourClassDay },
    includes: (day: Day): boolean => firstDay <= day && day <= lastDay,
    /** The month to show for a day, which may lie outside of the year. */
    clampedMonth(day: Day): YearMonth {
      const month = weekRegisterMonth(day);
      return month < firstMonth ? firstMonth : month > lastMonth ? lastMonth : month;
    },
    /** The day to open on: today, or the last one of a year that is over. */
    dayToOpen: (today: Day): Day => (today > lastDay ? neighbourClassDay(today, -1)! : today),
  };
}

/** Every class day from the first to the last of a month, as it is printed. */
export function registerClassDaysOfMonth(month: YearMonth): readonly Day[] {
  const days: Day[] = [];
  for (let day = `${month}-01`; day <= lastDayOf(month); day = addDays(day, 1)) if (isClassDay(day)) days.push(day);
  return days;
}
