export * from './nextCourse';
export * from './timetable';
