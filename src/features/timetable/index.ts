export { ClassTimetable, type ClassLesson } from './classTimetable';
export { normaliseClockText } from './clockTexts';
export type { NextCourse } from './nextCourse';
export * from './timetable';
export { timetables } from './timetables';
export { useNextCourse } from './useNextCourse';
export { readClassTimetable, useClassTimetable } from './useTimetables';
