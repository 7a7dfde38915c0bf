import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { addDays, isClassDay } from '../../core/days';
import { emptyRegister, type AttendanceRegister } from '../../data/attendanceRegister';
import { loadRegister } from '../../data/registerStore';
import { schoolCalendar } from './calendarService';
import type { CalendarPeriod, SchoolYearCalendar } from './schoolCalendar';
import { holidayOn, periodContains } from './schoolDays';

/**
 * The register of a class as the phone keeps it, for whoever only reads it; an empty one where there is none, nothing
 * where it can't be read.
 */
export async function readRegister(
  app: App,
  { classId, schoolYear }: Pick<ActiveClass, 'classId' | 'schoolYear'>,
): Promise<AttendanceRegister | undefined> {
  const loaded = await loadRegister(app.platform.texts, classId, await app.identity.getDeviceId());
  if (loaded.state === 'illisible') return undefined;
  return withHolidays(app, loaded.state === 'valide' ? loaded.register : emptyRegister, schoolYear);
}

/** With the holidays of a school year as the calendar has them now: it may have come anew since. */
export function withHolidays(app: App, register: AttendanceRegister, schoolYear: string): AttendanceRegister {
  const year = app.service(schoolCalendar).ofYear(schoolYear);
  return year ? applyOfficialHolidays(register, year) : register;
}

/** `2026-2027|Congés de février|2027-02-05|2027-02-14` */
const markOf = ({ annee }: SchoolYearCalendar, { nom, debut, fin }: CalendarPeriod): string =>
  [annee, nom, debut, fin].join('|');

/**
 * Closes the class days of the school calendar's holidays; the same register where there was nothing to do. Each day is
 * closed once, so that one which the teacher opens again stays open, and days with a call keep it. Where a holiday has
 * moved since, the days that it has left are open again.
 */
export function applyOfficialHolidays(register: AttendanceRegister, year: SchoolYearCalendar): AttendanceRegister {
  const marks = new Set(year.conges.map((holiday) => markOf(year, holiday)));
  const before = [...register.appliedHolidays].filter((mark) => mark.startsWith(`${year.annee}|`));
  if (before.length === marks.size && before.every((mark) => marks.has(mark))) return register;
  const marked = before.flatMap((mark) => periodsOf(mark, year));
  const closedDays = new Map(register.closedDays);
  for (const { debut, fin } of [...marked, ...year.conges])
    for (let day = debut; day <= fin; day = addDays(day, 1)) {
      if (!isClassDay(day) || register.calls.has(day)) continue;
      const [was, is] = [marked.some((period) => periodContains(period, day)), holidayOn(year, day)];
      if (is && !was && !closedDays.has(day)) closedDays.set(day, 'vacances');
      if (was && !is && closedDays.get(day) === 'vacances') closedDays.delete(day);
    }
  const ofOtherYears = [...register.appliedHolidays].filter((mark) => !before.includes(mark));
  return { ...register, closedDays, appliedHolidays: new Set([...ofOtherYears, ...marks]) };
}

/** 2.0.0 noted the name alone: what it marked lies where the calendar has it. */
function periodsOf(mark: string, { conges }: SchoolYearCalendar): readonly CalendarPeriod[] {
  const [, nom = '', debut, fin] = mark.split('|');
  return debut && fin ? [{ nom, debut, fin }] : conges.filter((holiday) => holiday.nom === nom);
}
