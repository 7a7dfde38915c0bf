export * from './nextCourse';
export * from './timetable';
export { timetables } from './timetables';
export { useNextCourse } from './useNextCourse';
export { useOnlyTimetable } from './useTimetables';
