export * from './nextCourse';
export * from './timetable';
export { timetables } from './timetables';
export { useNextCourse } from './useNextCourse';
export { useLevelTimetable } from './useTimetables';
