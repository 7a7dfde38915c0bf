import type { App } from '../../app';
import type { Day } from '../../core/clock';
import { daysWithCall } from './attendanceRegister';
import { loadRegister } from './registerStore';

/** Whether the call of a class was taken on a day; nothing where its register can't be read. */
export async function isCallTaken(
  { identity, platform }: App,
  classId: string,
  day: Day,
): Promise<boolean | undefined> {
  const loaded = await loadRegister(platform.preferences, classId, await identity.getDeviceId());
  if (loaded.state === 'illisible') return undefined;
  return loaded.state === 'valide' && daysWithCall(loaded.register).has(day);
}
