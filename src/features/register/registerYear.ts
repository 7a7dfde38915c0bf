import type { Day } from '../../core/clock';
import {
  addDays,
  addMonths,
  classDaysOf,
  isClassDay,
  mondayOf,
  monthOfDay,
  weekday,
  type YearMonth,
} from '../../core/days';
import { RuleError } from '../../core/errors';

/** The school year that the register is made for. */
export const registerYear = {
  firstMonth: '2026-09',
  lastMonth: '2027-07',
  /** Classes settle in: nothing of it is counted. */
  excludedMonth: '2026-09',
  firstCountedMonth: '2026-10',
  firstDay: '2026-09-01',
  lastDay: '2027-08-31',
} as const;

/** A rule of the register refused; the message is shown as it is. */
export class RegisterRuleError extends RuleError {
  override name = 'RegisterRuleError';
}

const lastDayOf = (month: YearMonth): Day => addDays(`${addMonths(month, 1)}-01`, -1);

export function classDaysOfWeek(monday: Day): readonly Day[] {
  if (weekday(monday) !== 1) throw new RegisterRuleError(`${monday} n'est pas un lundi`);
  return classDaysOf(monday);
}

/** Its own month; the last days of August that share a week with September belong to September. */
export function registerMonthOf(day: Day): YearMonth {
  const { firstMonth } = registerYear;
  return monthOfDay(day) < firstMonth && monthOfDay(addDays(day, 4)) >= firstMonth ? firstMonth : monthOfDay(day);
}
/** A register month is made of whole weeks: each belongs to the month of its Monday. */
export const weekRegisterMonth = (day: Day): YearMonth => registerMonthOf(mondayOf(day));

export const isMonthExcluded = (month: YearMonth): boolean =>
  month < registerYear.firstMonth || month === registerYear.excludedMonth;

export function monthMondays(month: YearMonth): readonly Day[] {
  const mondays: Day[] = [];
  for (let monday = mondayOf(`${month}-01`); monday <= lastDayOf(month); monday = addDays(monday, 7))
    if (registerMonthOf(monday) === month) mondays.push(monday);
  return mondays;
}

/** Whether the register counts this day's week. */
export const isCountedDay = (day: Day): boolean => {
  const month = weekRegisterMonth(day);
  return !isMonthExcluded(month) && month <= registerYear.lastMonth;
};

/** The month to show for a day, which may lie outside of the year. */
export function clampedRegisterMonth(day: Day): YearMonth {
  const month = weekRegisterMonth(day);
  if (isMonthExcluded(month)) return registerYear.firstCountedMonth;
  return month > registerYear.lastMonth ? registerYear.lastMonth : month;
}

/** The class day before or after, closed ones included; nothing at the ends of the year. */
export function neighbourClassDay(from: Day, direction: -1 | 1): Day | undefined {
  let day = from;
  for (let passed = 0; passed < 400; passed++) {
    day = addDays(day, direction);
    const month = weekRegisterMonth(day);
    if (direction > 0 ? month > registerYear.lastMonth : month < registerYear.firstMonth) return undefined;
    if (isClassDay(day) && isCountedDay(day)) return day;
  }
  return undefined;
}

/** Every class day from the first to the last of a month, as it is printed. */
export function registerClassDaysOfMonth(month: YearMonth): readonly Day[] {
  const days: Day[] = [];
  for (let day = `${month}-01`; day <= lastDayOf(month); day = addDays(day, 1)) if (isClassDay(day)) days.push(day);
  return days;
}
