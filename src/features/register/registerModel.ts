import type { Day } from '../../core/clock';
import { isClassDay, type YearMonth } from '../../core/days';
import type { AttendanceRegister, RegisterAbsence, RegisterPupil } from './attendanceRegister';
import { classDaysOfWeek, monthMondays, RegisterRuleError } from './registerYear';

export type ClosedDayType = 'ferie' | 'vacances';

/** A register as the rules and figures read it. It never changes: each operation gives a new one, or refuses. */
export interface RegisterModel {
  readonly threshold: number;
  readonly pupils: ReadonlyMap<string, RegisterPupil>;
  /** By pupil and day. */
  readonly absences: ReadonlyMap<string, RegisterAbsence>;
  readonly closedDays: ReadonlyMap<Day, ClosedDayType>;
}

/** What a pupil's cell holds on one day. */
export const absenceKinds = ['aucune', 'matin', 'apresMidi', 'journee'] as const;
export type AbsenceKind = (typeof absenceKinds)[number];

const keyOf = (pupilId: string, day: Day) => `${pupilId}|${day}`;

export function buildRegisterModel(register: AttendanceRegister): RegisterModel {
  const pupils = new Map<string, RegisterPupil>();
  for (const pupil of register.pupils) {
    const { id, name, sex } = pupil;
    if (sex !== 'G' && sex !== 'F')
      throw new RegisterRuleError(`genre invalide pour '${name}' : '${sex}' (attendu 'G' ou 'F')`);
    if (pupils.has(id)) throw new RegisterRuleError(`identifiant d'élève en double : '${id}'`);
    pupils.set(id, pupil);
  }
  const absences = new Map<string, RegisterAbsence>();
  for (const absence of register.absences) {
    if (!pupils.has(absence.pupilId)) throw new RegisterRuleError(`élève inconnu : '${absence.pupilId}'`);
    absences.set(keyOf(absence.pupilId, absence.day), absence);
  }
  const closedDays = new Map<Day, ClosedDayType>();
  for (const [day, type] of register.closedDays) closedDays.set(day, closedDayTypeOf(type));
  return { threshold: register.threshold, pupils, absences, closedDays };
}

/** The record with what was changed in the model; each day with an absence counts as called. */
export const writeBackModel = (register: AttendanceRegister, model: RegisterModel): AttendanceRegister => {
  const absences = [...model.absences.values()];
  return {
    ...register,
    threshold: model.threshold,
    absences,
    closedDays: model.closedDays,
    calledDays: new Set([...register.calledDays, ...absences.map(({ day }) => day)]),
  };
};

function closedDayTypeOf(type: string): ClosedDayType {
  if (type !== 'ferie' && type !== 'vacances') throw new RegisterRuleError(`type de jour invalide : '${type}'`);
  return type;
}

export const isInClassOn = ({ entry, exit }: RegisterPupil, day: Day): boolean =>
  (!entry || day >= entry) && (!exit || day < exit);

export const absenceAt = (model: RegisterModel, pupilId: string, day: Day): RegisterAbsence | undefined =>
  model.absences.get(keyOf(pupilId, day));

export function absenceKindOf(absence: Pick<RegisterAbsence, 'value' | 'period'> | undefined): AbsenceKind {
  if (!absence) return 'aucune';
  if (absence.value === 2) return 'journee';
  return absence.period === 'A' ? 'apresMidi' : 'matin';
}

/** The open class days of a register month, week by week. */
export const monthClassDays = (model: RegisterModel, month: YearMonth): readonly Day[] =>
  monthMondays(month)
    .flatMap(classDaysOfWeek)
    .filter((day) => !model.closedDays.has(day));

function absencesOn(model: RegisterModel, day: Day): readonly RegisterAbsence[] {
  if (!isClassDay(day) || model.closedDays.has(day)) return [];
  return [...model.pupils.values()].flatMap((pupil) =>
    isInClassOn(pupil, day) ? (absenceAt(model, pupil.id, day) ?? []) : [],
  );
}
export const absentPupilsOn = (model: RegisterModel, day: Day): number => absencesOn(model, day).length;
export const absentHalfDaysOn = (model: RegisterModel, day: Day): number =>
  absencesOn(model, day).reduce((sum, { value }) => sum + value, 0);

function checkCellEditable(model: RegisterModel, pupilId: string, day: Day): void {
  const pupil = model.pupils.get(pupilId);
  if (!pupil) throw new RegisterRuleError(`élève inconnu : '${pupilId}'`);
  checkClassDay(day);
  if (model.closedDays.has(day))
    throw new RegisterRuleError(`${day} est marqué férié/vacances : rouvrir le jour avant de saisir`);
  if (!isInClassOn(pupil, day)) throw new RegisterRuleError(`${pupil.name} ne fait pas partie de la classe le ${day}`);
}
function checkClassDay(day: Day): void {
  if (!isClassDay(day))
    throw new RegisterRuleError(`${day} n'est pas un jour ouvrable (lundi, mardi, jeudi, vendredi)`);
}

/** Sets the whole cell. A justification already given stays with the new absence. */
export function setAbsenceKind(model: RegisterModel, pupilId: string, day: Day, kind: AbsenceKind): RegisterModel {
  checkCellEditable(model, pupilId, day);
  if (kind === 'aucune') return putAbsence(model, pupilId, day, undefined);
  const justified = absenceAt(model, pupilId, day)?.justified ?? false;
  const half = { value: 1, period: kind === 'matin' ? 'M' : 'A' } as const;
  const missed = kind === 'journee' ? ({ value: 2 } as const) : half;
  return putAbsence(model, pupilId, day, { pupilId, day, ...missed, justified });
}

export function toggleJustification(model: RegisterModel, pupilId: string, day: Day): RegisterModel {
  const absence = absenceAt(model, pupilId, day);
  if (!absence) throw new RegisterRuleError('aucune absence à justifier sur cette case');
  return putAbsence(model, pupilId, day, { ...absence, justified: !absence.justified });
}

/** Without any check: to take a change back. */
export function putAbsence(
  model: RegisterModel,
  pupilId: string,
  day: Day,
  absence: RegisterAbsence | undefined,
): RegisterModel {
  const absences = new Map(model.absences);
  if (absence) absences.set(keyOf(pupilId, day), absence);
  else absences.delete(keyOf(pupilId, day));
  return { ...model, absences };
}

/** Closes an open day; opens a closed one, whatever its type. Its absences stay, and count again once it is open. */
export function toggleClosedDay(model: RegisterModel, day: Day, type: string): RegisterModel {
  const valid = closedDayTypeOf(type);
  checkClassDay(day);
  const closedDays = new Map(model.closedDays);
  if (!closedDays.delete(day)) closedDays.set(day, valid);
  return { ...model, closedDays };
}
