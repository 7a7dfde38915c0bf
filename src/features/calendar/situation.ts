/*
 * Puts a day of the school year into French sentences, in a full form for one level and a short
 * one for a director. Both ask the calendar functions for the holiday, the week and the next
 * evaluation, then build a list in reading order where a line that does not apply is a non-text
 * value. A final filter drops those, so order is decided in the list alone. Nothing here reads the
 * clock: the caller passes the day.
 */
import type { Day } from '../../core/clock';
import { daysBetween, frenchDayInYear, formatLongFrenchDate } from '../../core/days';
import { isYearOver, schoolYearOfDay } from '../../core/schoolYears';
import type { SchoolYearCalendar } from './schoolCalendar';
import { classWeekNumber, holidayOn, nextEvaluationOfLevel, nextHoliday } from './schoolDays';

/** How far off a day is that has not passed. */
function relativeDayText(day: Day, today: Day): string {
  // Callers pass a day that is today or later; 0 gives "aujourd'hui", 1 "demain", 43 "dans 43
  // jours".
  const days = daysBetween(today, day);
  return days < 1 ? "aujourd'hui" : days === 1 ? 'demain' : `dans ${days} jours`;
}
const dayAndDistance = (day: Day, today: Day) => `${frenchDayInYear(day)} (${relativeDayText(day, today)})`;

/** Until the backend has a new calendar, the last one is shown. */
const notPublished = ({ annee }: SchoolYearCalendar, today: Day): readonly string[] =>
  isYearOver(annee, today) ? [`Le calendrier ${schoolYearOfDay(today)} n'est pas encore publié.`] : [];

/** Where a day stands in the school year, one sentence a line. */
export function situationOf(year: SchoolYearCalendar, today: Day, level?: string): readonly string[] {
  const holiday = holidayOn(year, today);
  const week = classWeekNumber(year, today);
  const evaluation = level && nextEvaluationOfLevel(year, level, today);
  // During a holiday its own end is announced, and the one after it is held back.
  const next = holiday ? undefined : nextHoliday(year, today);
  // The second entry is a chain: holiday first, then week number, then the return to school. After
  // the last class day outside a holiday it yields `false`, which the filter removes.
  return [
    `Aujourd'hui, ${formatLongFrenchDate(today)}`,
    holiday
      ? `${holiday.nom} jusqu'au ${frenchDayInYear(holiday.fin)}.`
      : week
        ? `Semaine de classe n° ${week}.`
        : today < year.rentree && `Rentrée le ${formatLongFrenchDate(year.rentree)}.`,
    evaluation && `${evaluation.libelle} : ${dayAndDistance(evaluation.date, today)}.`,
    next && `${next.nom} à partir du ${dayAndDistance(next.debut, today)}.`,
    ...notPublished(year, today),
  ].filter((line) => typeof line === 'string');
}

/** The same in short, for a director, who has every level. */
export function summaryOf(year: SchoolYearCalendar, today: Day): readonly string[] {
  // One level stands for its whole group: CP1 leads to the same evaluations as every level up to
  // CM1.
  const groups = { 'CP1 à CM1': 'CP1', CM2: 'CM2' };
  const holiday = holidayOn(year, today);
  const next = nextHoliday(year, today);
  return [
    ...Object.entries(groups).map(([name, level]) => {
      // Undefined once the group has no dated evaluation left from today on.
      const found = nextEvaluationOfLevel(year, level, today);
      return found && `${name} · ${found.libelle} : ${dayAndDistance(found.date, today)}`;
    }),
    holiday
      ? `${holiday.nom} jusqu'au ${frenchDayInYear(holiday.fin)}`
      : next && `${next.nom} à partir du ${frenchDayInYear(next.debut)}`,
    ...notPublished(year, today),
  ].filter((line) => line !== undefined);
}
