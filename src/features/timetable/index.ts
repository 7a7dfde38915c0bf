export * from './nextCourse';
export * from './timetable';
export { normaliseClockText } from './clockTexts';
export { timetables } from './timetables';
export { useNextCourse } from './useNextCourse';
export { useLevelTimetable } from './useTimetables';
