import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { absenceKey, type AttendanceRegister, type RegisterPupil } from '../../data/attendanceRegister';
import { readRegister } from '../calendar';
import { withDaysOf } from './classPupils';
import { openedRegisters } from './registerEntry';

/** Whom each pupil's notes pass to, by their identifiers. */
type Pairs = ReadonlyMap<string, string>;

/**
 * A child was entered twice, or a class made twice: the absences and the days of call pass to those who stay. Answers what
 * takes that back; nothing where there was no call.
 */
export async function passCallsOn(app: App, from: ActiveClass, to: ActiveClass, pairs: Pairs) {
  const isOneClass = from.classId === to.classId;
  const source = await readRegister(app, from);
  if (!source?.pupils.size || (!isOneClass && source.calls.size === 0)) return undefined;
  const entry = app.service(openedRegisters)(to);
  await entry.follow();
  const before = entry.view.value.register;
  await entry.change((register) => withCallsOf(register, isOneClass ? register : source, pairs));
  return () => entry.change((register) => withoutCallsOf(register, source, before, pairs));
}

/** Where the class that stays was called on a day, that call holds. */
export function withCallsOf(
  register: AttendanceRegister,
  source: AttendanceRegister,
  pairs: Pairs,
): AttendanceRegister {
  const isOneClass = register === source;
  const [absences, pupils] = [new Map(register.absences), new Map(register.pupils)];
  for (const absence of source.absences.values()) {
    const { pupilId, day } = absence;
    const pupil = pairs.get(pupilId);
    if (!pupil || !pupils.has(pupil)) continue;
    if (isOneClass) absences.delete(absenceKey(pupilId, day));
    const key = absenceKey(pupil, day);
    if ((isOneClass || !register.calls.has(day)) && !absences.has(key))
      absences.set(key, { ...absence, pupilId: pupil });
  }
  const [onlyHere, onlyThere] = [without(register.calls, source.calls), without(source.calls, register.calls)];
  for (const [id, pupil] of pupils) pupils.set(id, notCalledOn(pupil, onlyThere));
  for (const [one, other] of pairs) {
    const [double, kept] = [source.pupils.get(one), pupils.get(other)];
    if (!double || !kept) continue;
    pupils.set(other, withDaysOf(kept, notCalledOn(double, onlyHere)));
    if (isOneClass) pupils.delete(one);
  }
  return { ...register, absences, pupils, calls: new Map([...source.calls, ...register.calls]) };
}

type Calls = AttendanceRegister['calls'];
const without = (calls: Calls, others: Calls): readonly Day[] => [...calls.keys()].filter((day) => !others.has(day));
const notCalledOn = (pupil: RegisterPupil, days: readonly Day[]): RegisterPupil =>
  days.length > 0 ? { ...pupil, uncalled: [...(pupil.uncalled ?? []), ...days] } : pupil;

/** Without what was passed on to a register that was as `before`; what was noted since stays. */
function withoutCallsOf(
  register: AttendanceRegister,
  source: AttendanceRegister,
  before: AttendanceRegister,
  pairs: Pairs,
): AttendanceRegister {
  const absences = new Map(register.absences);
  for (const { pupilId, day } of source.absences.values()) {
    const key = absenceKey(pairs.get(pupilId) ?? '', day);
    if (!before.absences.has(key)) absences.delete(key);
  }
  for (const [key, absence] of before.absences) if (pairs.has(absence.pupilId)) absences.set(key, absence);
  const calls = new Map([...register.calls].filter(([day]) => before.calls.has(day) || !source.calls.has(day)));
  const since = without(calls, before.calls); // only those who stay were called
  const pupils = new Map(register.pupils);
  for (const id of new Set([...pairs].flat())) {
    const pupil = before.pupils.get(id);
    if (pupil) pupils.set(id, pairs.has(id) ? notCalledOn(pupil, since) : pupil);
  }
  return { ...register, absences, pupils, calls };
}
