export * from './calendarService';
export { classDays, type ClassDays, type DayOff } from './classDays';
export { defaultCalendar } from './defaultCalendar';
export { applyOfficialHolidays, readRegister, withHolidays } from './officialHolidays';
export * from './schoolCalendar';
export { SchoolCalendarCard } from './SchoolCalendarCard';
export * from './schoolDays';
export { programmeWeekOf, usualClassWeek } from './usualWeeks';
export { useCalendarOfYear, useClassDays, useSchoolYear, useWeekToPlan } from './useSchoolYear';
