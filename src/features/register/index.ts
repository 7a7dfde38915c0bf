// For the screens that tell whether a call was taken, or how present a class was.
export { callOfDay, type CallOfDay } from './callOfDay';
export type { AttendanceRegister } from '../../data/attendanceRegister';
export { classDaysOfWeek } from './registerYear';
export { weekSummary } from './statistics';

/** To be called once somebody was added to a class, put away or taken back; where it fails, the register finds out when opened. */
export const followClassList = (...given: Parameters<typeof import('./newPupils').followClassList>): Promise<void> =>
  import('./newPupils').then(({ followClassList: follow }) => follow(...given)).catch(console.warn);
