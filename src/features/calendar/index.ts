export * from './calendarService';
export { defaultCalendar } from './defaultCalendar';
export * from './schoolCalendar';
export { SchoolCalendarCard } from './SchoolCalendarCard';
export * from './schoolDays';
export { useCalendarOfYear, useSchoolYear } from './useSchoolYear';
