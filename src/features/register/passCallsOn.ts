import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { absenceKey, daysWithCall, type AttendanceRegister } from '../../data/attendanceRegister';
import { readRegister } from '../calendar';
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
  if (!source?.initialised || (!isOneClass && daysWithCall(source).size === 0)) return undefined;
  const entry = app.service(openedRegisters)(to);
  await entry.load();
  const before = entry.view.value.register;
  await entry.change((register) => withCallsOf(register, isOneClass ? register : source, pairs));
  return () => entry.change((register) => withoutCallsOf(register, source, before, pairs));
}

/** Where the class that stays was called on a day, that call holds. */
function withCallsOf(register: AttendanceRegister, source: AttendanceRegister, pairs: Pairs): AttendanceRegister {
  const isOneClass = register === source;
  const called = isOneClass ? new Set() : daysWithCall(register);
  const [absences, pupils] = [new Map(register.absences), new Map(register.pupils)];
  for (const absence of source.absences.values()) {
    const { pupilId, day } = absence;
    const pupil = pairs.get(pupilId);
    if (!pupil || !pupils.has(pupil)) continue;
    if (isOneClass) absences.delete(absenceKey(pupilId, day));
    const key = absenceKey(pupil, day);
    if (!called.has(day) && !absences.has(key)) absences.set(key, { ...absence, pupilId: pupil });
  }
  for (const [one, other] of pairs) {
    const [double, kept] = [source.pupils.get(one), pupils.get(other)];
    // put away on the other phone: the list that came without the pupil told of somebody who left
    if (isOneClass && double?.exit && kept) pupils.set(one, { ...double, double: true });
    // counted since the day on which the first of the two came
    if (double && kept?.entry && (!double.entry || double.entry < kept.entry))
      pupils.set(other, { ...kept, entry: double.entry });
  }
  const begun = [...source.begunCalls].filter((day) => !called.has(day));
  return {
    ...{ ...register, absences, pupils },
    calledDays: new Set([...register.calledDays, ...source.calledDays]),
    begunCalls: new Set([...register.begunCalls, ...begun]),
  };
}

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
  const meant = new Set([...pairs].flat());
  const isOwn = (day: Day) => before.calledDays.has(day) || !source.calledDays.has(day);
  return {
    ...{ ...register, absences },
    pupils: new Map([...register.pupils, ...[...before.pupils].filter(([id]) => meant.has(id))]),
    calledDays: new Set([...register.calledDays].filter(isOwn)),
    begunCalls: new Set([...register.begunCalls].filter(isOwn)),
  };
}
