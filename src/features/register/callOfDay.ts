import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isClassDay } from '../../core/days';
import { daysWithCall } from '../../data/attendanceRegister';
import { readRegister } from '../calendar';
import { registerYear } from './registerYear';

/** « aucun » on a day without class, or that the register does not count. */
export type CallOfDay = 'fait' | 'à faire' | 'aucun';

/** Where the call of a class stands on a day; nothing where its register can't be read. */
export async function callOfDay(
  app: App,
  schoolClass: Pick<ActiveClass, 'classId' | 'schoolYear'>,
  day: Day,
): Promise<CallOfDay | undefined> {
  const register = await readRegister(app, schoolClass);
  if (!register) return undefined;
  if (!isClassDay(day) || register.closedDays.has(day)) return 'aucun';
  if (daysWithCall(register).has(day)) return 'fait';
  return registerYear(schoolClass.schoolYear).counts(day) ? 'à faire' : 'aucun';
}
