export * from './nextCourse';
export * from './timetable';
export { normaliseClockText } from './lineEntry';
export { timetables } from './timetables';
export { useNextCourse } from './useNextCourse';
export { useLevelTimetable } from './useTimetables';
