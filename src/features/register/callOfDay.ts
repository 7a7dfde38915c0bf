import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { daysWithCall, emptyRegister } from './attendanceRegister';
import { loadRegister } from './registerStore';
import { registerYear } from './registerYear';

/** « aucun » on a day that the register does not count, or that the teacher closed. */
export type CallOfDay = 'fait' | 'à faire' | 'aucun';

/** Where the call of a class stands on a day; nothing where its register can't be read. */
export async function callOfDay(
  { identity, platform }: App,
  { classId, schoolYear }: Pick<ActiveClass, 'classId' | 'schoolYear'>,
  day: Day,
): Promise<CallOfDay | undefined> {
  const loaded = await loadRegister(platform, classId, await identity.getDeviceId());
  if (loaded.state === 'illisible') return undefined;
  const register = loaded.state === 'valide' ? loaded.register : emptyRegister;
  if (register.closedDays.has(day)) return 'aucun';
  if (daysWithCall(register).has(day)) return 'fait';
  return registerYear(schoolYear).counts(day) ? 'à faire' : 'aucun';
}
