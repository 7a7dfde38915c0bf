import { addDays, isClassDay } from '../../core/days';
import { holidayOn, type SchoolYearCalendar } from '../calendar';
import { daysWithCall, type AttendanceRegister } from './attendanceRegister';

/**
 * Closes the class days of the school calendar's holidays; the same register where there was nothing to do. Each holiday
 * is marked once, so that a day which the teacher opens again stays open, and days with a call keep it.
 */
export function applyOfficialHolidays(register: AttendanceRegister, year: SchoolYearCalendar): AttendanceRegister {
  const keyOf = (name: string) => `${year.annee}|${name}`;
  const isNew = (name: string) => !register.appliedHolidays.has(keyOf(name));
  const holidays = year.conges.filter(({ nom }) => isNew(nom));
  if (holidays.length === 0) return register;
  const called = daysWithCall(register);
  const closedDays = new Map(register.closedDays);
  for (const { debut, fin } of holidays)
    for (let day = debut; day <= fin; day = addDays(day, 1))
      if (isClassDay(day) && holidayOn(year, day) && !closedDays.has(day) && !called.has(day))
        closedDays.set(day, 'vacances');
  const appliedHolidays = new Set([...register.appliedHolidays, ...holidays.map(({ nom }) => keyOf(nom))]);
  return { ...register, closedDays, appliedHolidays };
}
