import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isClassDay } from '../../core/days';
import { readRegister } from '../calendar';
import { callOn } from './registerModel';
import { registerYear } from './registerYear';

/** « à valider »: only absences were entered. « aucun » on a day without class, or that the register does not count. */
export type CallOfDay = 'fait' | 'à valider' | 'à faire' | 'aucun';

/** Where the call of a class stands on a day; nothing where its register can't be read. */
export async function callOfDay(
  app: App,
  schoolClass: Pick<ActiveClass, 'classId' | 'schoolYear'>,
  day: Day,
): Promise<CallOfDay | undefined> {
  const register = await readRegister(app, schoolClass);
  if (!register) return undefined;
  if (!isClassDay(day) || register.closedDays.has(day)) return 'aucun';
  const call = callOn(register, day);
  if (call !== 'aucun') return call === 'validé' ? 'fait' : 'à valider';
  return registerYear(schoolClass.schoolYear).counts(day) ? 'à faire' : 'aucun';
}
