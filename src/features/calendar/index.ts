export * from './calendarService';
export * from './schoolCalendar';
export * from './schoolDays';
