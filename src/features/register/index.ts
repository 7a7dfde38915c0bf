// For the screens that tell whether a call was taken, or how present a class was.
export { callOfDay, type CallOfDay } from './callOfDay';
export type { AttendanceRegister } from '../../data/attendanceRegister';
export { classDaysOfWeek } from './registerYear';
export { weekSummary } from './statistics';

/** To be called once a class list was imported. */
export const askSinceWhen = async (...given: Parameters<typeof import('./newPupils').askSinceWhen>): Promise<void> =>
  (await import('./newPupils')).askSinceWhen(...given);
/** Before such an import is taken back. */
export const forgetNewPupils = async (
  ...given: Parameters<typeof import('./newPupils').forgetNewPupils>
): Promise<void> => (await import('./newPupils')).forgetNewPupils(...given);
