import type { Day } from '../../core/clock';
import { isClassDay, type YearMonth } from '../../core/days';
import {
  RegisterRuleError,
  absenceKey,
  closedDayTypeOf,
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
  const call = register.calls.get(day) ?? 'aucun';
  return call === 'validé' && pupilsNotCalled(register, day).length > 0 ? 'commencé' : call;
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
  const absence = { pupilId, day, ...missed, justified: justified ?? before?.justified ?? false };
  // who only justifies what was announced takes no call
  const begins = call === 'aucun' && !ahead && kind !== absenceKindOf(before);
  return withCall(putAbsence(register, pupilId, day, absence), day, begins ? 'commencé' : call);
}

/** Notes where the call of a day stands. Where it was taken back, the absences that stay tell of none. */
export function withCall(register: AttendanceRegister, day: Day, call: Call): AttendanceRegister {
  const calls = new Map(register.calls);
  if (call !== 'aucun')
    return { ...register, calls: calls.set(day, call), pupils: pupilsCalledOn(register, day, call) };
  calls.delete(day);
  return { ...register, calls };
}

/** Notes who was not called; once the call is validated, everybody in the class was. */
function pupilsCalledOn({ pupils }: AttendanceRegister, day: Day, call: Call): AttendanceRegister['pupils'] {
  const changed = [...pupils.values()].flatMap((pupil): RegisterPupil[] => {
    const { uncalled = [] } = pupil;
    const [wasCalled, isCalled] = [!uncalled.includes(day), isInClassOn(pupil, day)];
    if (wasCalled === isCalled || (isCalled && call !== 'validé')) return [];
    return [{ ...pupil, uncalled: isCalled ? uncalled.filter((other) => other !== day) : [...uncalled, day] }];
  });
  return changed.length > 0 ? new Map([...pupils, ...pupilsById(changed)]) : pupils;
}

export function toggleJustification(register: AttendanceRegister, pupilId: string, day: Day): AttendanceRegister {
  const absence = absenceAt(register, pupilId, day);
  if (!absence) throw new RegisterRuleError('aucune absence à justifier sur cette case');
  return putAbsence(register, pupilId, day, { ...absence, justified: !absence.justified });
}

/** To take a change back: nothing is checked but that the pupil is still there, or the register could not be read again. */
export function putAbsence(
  register: AttendanceRegister,
  pupilId: string,
  day: Day,
  absence: RegisterAbsence | undefined,
): AttendanceRegister {
  const absences = new Map(register.absences);
  if (absence && register.pupils.has(pupilId)) absences.set(absenceKey(pupilId, day), absence);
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
