import type { Day } from '../../core/clock';
import { addDays, daysBetween, mondayOf } from '../../core/days';
import { schoolYearOfDay } from '../../core/schoolYears';
import { defaultCalendar } from './defaultCalendar';
import type { SchoolYearCalendar } from './schoolCalendar';
import { classWeekOf, programmeWeeks } from './schoolDays';

/**
 * The class week of a day in a year whose calendar is not published, as if it went like the last one that the application
 * knows, from the usual return to school on. It may be one off: enough for what changes once or twice a year, not for dates.
 */
export function usualClassWeek(day: Day): number | undefined {
  const known = Object.values(defaultCalendar).at(-1)!;
  const usualReturn = mondayOf(`${schoolYearOfDay(day).slice(0, 4)}-09-14`);
  return classWeekOf(known, addDays(day, daysBetween(usualReturn, mondayOf(known.rentree))))?.number;
}

/** The week of the programme that a class has reached, whichever day it is; after the last one, that. */
export const programmeWeekOf = (year: SchoolYearCalendar | undefined, day: Day): number =>
  Math.min(programmeWeeks, (year && classWeekOf(year, day)?.number) ?? usualClassWeek(day) ?? programmeWeeks);
