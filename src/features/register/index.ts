// For the screens that tell whether a call was taken, or how present a class was.
export { callOfDay, type CallOfDay } from './callOfDay';
export { daysWithCall, type AttendanceRegister } from './attendanceRegister';
export { toggleClosedDay } from './registerModel';
export { loadRegister } from './registerStore';
export { classDaysOfWeek } from './registerYear';
export { weekSummary } from './statistics';
