import type { Day } from '../../core/clock';
import { isClassDay, type YearMonth } from '../../core/days';
import {
  RegisterRuleError,
  absenceKey,
  closedDayTypeOf,
  daysWithCall,
  isInClassOn,
  pupilsById,
  type AttendanceRegister,
  type RegisterAbsence,
  type RegisterPupil,
} from '../../data/attendanceRegister';
import { classDaysOfWeek, monthMondays } from './registerYear';

// The rules of a register. It never changes: each operation gives a new one, or refuses.

/** « commencé »: absences were entered, but the call was not validated, or not with everybody. The day counts all the same. */
export type Call = 'validé' | 'commencé' | 'aucun';

export function callOn(register: AttendanceRegister, day: Day): Call {
  if (register.begunCalls.has(day)) return 'commencé';
  if (!daysWithCall(register).has(day)) return 'aucun';
  return pupilsNotCalled(register, day).length > 0 ? 'commencé' : 'validé';
}

/** Who is counted on a day that was called without them: their absences are still to be noted. */
export const pupilsNotCalled = ({ pupils }: AttendanceRegister, day: Day): readonly RegisterPupil[] =>
  [...pupils.values()].filter((pupil) => pupil.uncalled?.includes(day) && isInClassOn(pupil, day));

/** What a pupil's cell holds on one day. */
export type AbsenceKind = 'aucune' | 'matin' | 'apresMidi' | 'journee';

export const absenceAt = (register: AttendanceRegister, pupilId: string, day: Day): RegisterAbsence | undefined =>
  register.absences.get(absenceKey(pupilId, day));

export function absenceKindOf(absence: Pick<RegisterAbsence, 'value' | 'period'> | undefined): AbsenceKind {
  if (!absence) return 'aucune';
  if (absence.value === 2) return 'journee';
  return absence.period === 'A' ? 'apresMidi' : 'matin';
}

/** The open class days of a register month, week by week. */
export const monthClassDays = (register: AttendanceRegister, month: YearMonth): readonly Day[] =>
  monthMondays(month)
    .flatMap(classDaysOfWeek)
    .filter((day) => !register.closedDays.has(day));

function absencesOn(register: AttendanceRegister, day: Day): readonly RegisterAbsence[] {
  if (!isClassDay(day) || register.closedDays.has(day)) return [];
  return [...register.pupils.values()].flatMap((pupil) =>
    isInClassOn(pupil, day) ? (absenceAt(register, pupil.id, day) ?? []) : [],
  );
}
export const absentPupilsOn = (register: AttendanceRegister, day: Day): number => absencesOn(register, day).length;
export const absentHalfDaysOn = (register: AttendanceRegister, day: Day): number =>
  absencesOn(register, day).reduce((sum, { value }) => sum + value, 0);

function checkCellEditable(register: AttendanceRegister, pupilId: string, day: Day): void {
  const pupil = register.pupils.get(pupilId);
  if (!pupil) throw new RegisterRuleError(`élève inconnu : '${pupilId}'`);
  checkClassDay(day);
  if (register.closedDays.has(day))
    throw new RegisterRuleError(`${day} est marqué férié/vacances : rouvrir le jour avant de saisir`);
  if (!isInClassOn(pupil, day)) throw new RegisterRuleError(`${pupil.name} ne fait pas partie de la classe le ${day}`);
}
function checkClassDay(day: Day): void {
  if (!isClassDay(day))
    throw new RegisterRuleError(`${day} n'est pas un jour ouvrable (lundi, mardi, jeudi, vendredi)`);
}

/**
 * Sets the whole cell. Unless told, a justification already given stays with the new absence. It also tells that the call
 * of the day was begun, unless `ahead`: the day is still to come. A day once called stays so when its absence was wrong.
 */
export function setAbsenceKind(
  register: AttendanceRegister,
  pupilId: string,
  day: Day,
  kind: AbsenceKind,
  { justified, ahead }: { readonly justified?: boolean | undefined; readonly ahead?: boolean } = {},
): AttendanceRegister {
  checkCellEditable(register, pupilId, day);
  const call = callOn(register, day);
  if (kind === 'aucune') return withCall(putAbsence(register, pupilId, day, undefined), day, call);
  const before = absenceAt(register, pupilId, day);
  const half = { value: 1, period: kind === 'matin' ? 'M' : 'A' } as const;
  const missed = kind === 'journee' ? ({ value: 2 } as const) : half;
  // who only justifies what was announced takes no call
  const announced = kind === absenceKindOf(before) ? before!.announced : ahead;
  const absence = {
    ...{ pupilId, day, ...missed, justified: justified ?? before?.justified ?? false },
    ...(announced && { announced }),
  };
  return withCall(putAbsence(register, pupilId, day, absence), day, call === 'aucun' && !announced ? 'commencé' : call);
}

/** Notes where the call of a day stands. Where it was taken back, the absences that stay tell of none. */
export function withCall(register: AttendanceRegister, day: Day, call: Call): AttendanceRegister {
  const [calledDays, begunCalls] = [new Set(register.calledDays), new Set(register.begunCalls)];
  if (call === 'commencé') begunCalls.add(day);
  else begunCalls.delete(day);
  if (call !== 'aucun')
    return { ...register, calledDays: calledDays.add(day), begunCalls, pupils: pupilsCalledOn(register, day, call) };
  calledDays.delete(day);
  const absences = new Map(register.absences);
  for (const [key, absence] of absences) if (absence.day === day) absences.set(key, { ...absence, announced: true });
  return { ...register, calledDays, begunCalls, absences };
}

/** Notes who was not called; once the call is validated, everybody in the class was. */
function pupilsCalledOn({ pupils }: AttendanceRegister, day: Day, call: Call): AttendanceRegister['pupils'] {
  const changed = [...pupils.values()].flatMap((pupil): RegisterPupil[] => {
    const { uncalled = [], double } = pupil;
    const [wasCalled, isCalled] = [!uncalled.includes(day), isInClassOn(pupil, day)];
    if (double || wasCalled === isCalled || (isCalled && call !== 'validé')) return [];
    return [{ ...pupil, uncalled: isCalled ? uncalled.filter((other) => other !== day) : [...uncalled, day] }];
  });
  return changed.length > 0 ? new Map([...pupils, ...pupilsById(changed)]) : pupils;
}

export function toggleJustification(register: AttendanceRegister, pupilId: string, day: Day): AttendanceRegister {
  const absence = absenceAt(register, pupilId, day);
  if (!absence) throw new RegisterRuleError('aucune absence à justifier sur cette case');
  return putAbsence(register, pupilId, day, { ...absence, justified: !absence.justified });
}

/** Without any check: to take a change back. */
export function putAbsence(
  register: AttendanceRegister,
  pupilId: string,
  day: Day,
  absence: RegisterAbsence | undefined,
): AttendanceRegister {
  const absences = new Map(register.absences);
  if (absence) absences.set(absenceKey(pupilId, day), absence);
  else absences.delete(absenceKey(pupilId, day));
  return { ...register, absences };
}

/** Closes an open day; opens a closed one, whatever its type. Its absences stay, and count again once it is open. */
export function toggleClosedDay(register: AttendanceRegister, day: Day, type: string): AttendanceRegister {
  const valid = closedDayTypeOf(type);
  checkClassDay(day);
  const closedDays = new Map(register.closedDays);
  if (!closedDays.delete(day)) closedDays.set(day, valid);
  return { ...register, closedDays };
}
