// For the screens that tell whether a call was taken, or how present a class was.
export { daysWithCall, type AttendanceRegister } from './attendanceRegister';
export { buildRegisterModel, type RegisterModel } from './registerModel';
export { loadRegister, type RegisterLoadResult } from './registerStore';
export { classDaysOfWeek, isMonthExcluded, registerMonthOf } from './registerYear';
export { computeStats, type AttendanceStats } from './statistics';
