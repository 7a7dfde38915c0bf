import type { Day } from '../core/clock';
import { RuleError } from '../core/errors';
import { isJsonMap, type JsonMap } from './json';

/** A rule of the register refused; the message is shown as it is. */
export class RegisterRuleError extends RuleError {
  override name = 'RegisterRuleError';
}

/** The register of one class, as the phone keeps it. */
export interface AttendanceRegister {
  /** It has seen the pupils of the class: who comes later is counted from that day on. */
  readonly initialised: boolean;
  /** The day on which it first saw them. */
  readonly firstSeen?: Day | undefined;
  /** In percent: pupils below it are to be watched. */
  readonly threshold: number;
  /** By their identifier, in the order of the class. None is ever removed. */
  readonly pupils: ReadonlyMap<string, RegisterPupil>;
  /** By `absenceKey`. */
  readonly absences: ReadonlyMap<string, RegisterAbsence>;
  /** In the order in which the days were closed. */
  readonly closedDays: ReadonlyMap<Day, ClosedDayType>;
  /** The days whose call the teacher validated, or on which an absence was entered. */
  readonly calledDays: ReadonlySet<Day>;
  /** Those of them that count for an absence alone: nobody has said yet that the others were there. */
  readonly begunCalls: ReadonlySet<Day>;
  /** The holidays of the school calendar that were marked, as `officialHolidays.ts` names them. */
  readonly appliedHolidays: ReadonlySet<string>;
}
export type ClosedDayType = 'ferie' | 'vacances';
export type RegisterSex = 'G' | 'F' | '';
export interface RegisterPupil {
  readonly id: string;
  readonly name: string;
  /** Empty where nobody noted it. */
  readonly sex: RegisterSex;
  /** Tells two of one name apart. */
  readonly born?: Day | undefined;
  /** The first day counted; nothing: from the start of the register on. */
  readonly entry?: Day;
  /** The first day no longer counted. */
  readonly exit?: Day;
  /** Who left and came back is not counted in between. */
  readonly away?: readonly Stretch[];
  /** Entered twice or by mistake, and taken out again: counted on no day. */
  readonly double?: true;
  /** The teacher chose it for a pupil whom the class list still names: the list does not take it back. */
  readonly exitChosen?: true;
}
/** The day of the return is counted again. */
export interface Stretch {
  readonly from: Day;
  readonly to: Day;
}
export interface RegisterAbsence {
  readonly pupilId: string;
  readonly day: Day;
  /** In half-days. */
  readonly value: 1 | 2;
  /** Morning or afternoon; nothing for a whole day. */
  readonly period?: 'M' | 'A';
  readonly justified: boolean;
  /** It tells of no call: it was entered before its day, or the call was taken back. */
  readonly announced?: true;
}

export const emptyRegister: AttendanceRegister = {
  initialised: false,
  threshold: 80,
  pupils: new Map(),
  absences: new Map(),
  closedDays: new Map(),
  calledDays: new Set(),
  begunCalls: new Set(),
  appliedHolidays: new Set(),
};

/** The days whose call was taken. One with an absence is called also where that is not noted beside it. */
export const daysWithCall = ({ calledDays, absences }: AttendanceRegister): ReadonlySet<Day> =>
  new Set([...calledDays, ...[...absences.values()].flatMap(({ day, announced }) => (announced ? [] : day))]);

export const pupilsById = (pupils: readonly RegisterPupil[]): ReadonlyMap<string, RegisterPupil> =>
  new Map(pupils.map((pupil) => [pupil.id, pupil]));
export const absenceKey = (pupilId: string, day: Day): string => `${pupilId}|${day}`;

/** Fails where the text is no register: it must then never be written over. */
export function parseRegisterText(stored: string): AttendanceRegister {
  const json: unknown = JSON.parse(stored);
  if (!isJsonMap(json) || !['eleves', 'absences', 'fermes'].every((list) => Array.isArray(json[list])))
    throw unreadable();
  const pupils = new Map<string, RegisterPupil>();
  for (const pupil of mapsIn(json, 'eleves').map(readPupil)) {
    if (pupils.has(pupil.id)) throw new RegisterRuleError(`identifiant d'élève en double : '${pupil.id}'`);
    pupils.set(pupil.id, pupil);
  }
  const absences = new Map<string, RegisterAbsence>();
  for (const absence of mapsIn(json, 'absences').map(readAbsence)) {
    if (!pupils.has(absence.pupilId)) throw new RegisterRuleError(`élève inconnu : '${absence.pupilId}'`);
    absences.set(absenceKey(absence.pupilId, absence.day), absence);
  }
  return {
    initialised: json['initialise'] === true,
    ...(!isMissing(json['vu_le']) && { firstSeen: readDay(json['vu_le']) }),
    threshold: isMissing(json['seuil']) ? 80 : numberIn(json, 'seuil'),
    pupils,
    absences,
    closedDays: new Map(mapsIn(json, 'fermes').map((closed) => [readDay(closed['j']), closedDayTypeOf(closed['t'])])),
    calledDays: new Set(listIn(json, 'appels').map(readDay)),
    begunCalls: new Set(listIn(json, 'appels_a_valider').map(readDay)),
    appliedHolidays: new Set(listIn(json, 'conges_officiels').map(String)),
  };
}

export const registerToJson = (register: AttendanceRegister): JsonMap => ({
  version: 1,
  initialise: register.initialised,
  vu_le: register.firstSeen,
  seuil: register.threshold,
  // what is missing leaves no key in the text
  eleves: Array.from(register.pupils.values(), ({ id, name, sex, born, entry, exit, exitChosen, away, double }) => ({
    id,
    nom: name,
    sexe: sex,
    ne_le: born,
    entree: entry,
    sortie: exit,
    sortie_choisie: exitChosen,
    absent_entre: away?.map(({ from, to }) => ({ du: from, au: to })),
    doublon: double,
  })),
  absences: Array.from(register.absences.values(), ({ pupilId, day, value, period, justified, announced }) => ({
    e: pupilId,
    j: day,
    v: value,
    p: period,
    jus: justified || undefined,
    annoncee: announced,
  })),
  fermes: [...register.closedDays].map(([day, type]) => ({ j: day, t: type })),
  appels: register.calledDays.size > 0 ? [...register.calledDays].toSorted() : undefined,
  appels_a_valider: register.begunCalls.size > 0 ? [...register.begunCalls].toSorted() : undefined,
  conges_officiels: register.appliedHolidays.size > 0 ? [...register.appliedHolidays].toSorted() : undefined,
});

export function closedDayTypeOf(type: unknown): ClosedDayType {
  if (type !== 'ferie' && type !== 'vacances') throw new RegisterRuleError(`type de jour invalide : '${String(type)}'`);
  return type;
}

function readPupil(pupil: JsonMap): RegisterPupil {
  const [id, name, sex] = ['id', 'nom', 'sexe'].map((member) => textIn(pupil, member)) as [string, string, string];
  if (sex !== 'G' && sex !== 'F' && sex !== '')
    throw new RegisterRuleError(`genre invalide pour '${name}' : '${sex}' (attendu 'G' ou 'F')`);
  return {
    ...{ id, name, sex },
    ...(!isMissing(pupil['ne_le']) && { born: readDay(pupil['ne_le']) }),
    ...(!isMissing(pupil['entree']) && { entry: readDay(pupil['entree']) }),
    ...(!isMissing(pupil['sortie']) && { exit: readDay(pupil['sortie']) }),
    ...(pupil['sortie_choisie'] === true && { exitChosen: true }),
    ...(!isMissing(pupil['absent_entre']) && {
      away: mapsIn(pupil, 'absent_entre').map(({ du, au }) => ({ from: readDay(du), to: readDay(au) })),
    }),
    ...(pupil['doublon'] === true && { double: true }),
  };
}

function readAbsence(absence: JsonMap): RegisterAbsence {
  const [pupilId, day, value] = [textIn(absence, 'e'), readDay(absence['j']), numberIn(absence, 'v')];
  const period = isMissing(absence['p']) ? undefined : textIn(absence, 'p');
  const told = {
    justified: absence['jus'] === true,
    ...(absence['annoncee'] === true && { announced: true as const }),
  };
  if (value === 2) {
    if (period !== undefined) throw new RegisterRuleError("une journée entière (1/1) n'a pas de période");
    return { pupilId, day, value, ...told };
  }
  if (value !== 1) throw new RegisterRuleError(`valeur d'absence invalide : ${value} (attendu 1 ou 2)`);
  const half = period ?? 'M';
  if (half !== 'M' && half !== 'A') throw new RegisterRuleError(`période invalide : '${half}' (attendu 'M' ou 'A')`);
  return { pupilId, day, value, period: half, ...told };
}

const unreadable = () => new Error('Structure du registre invalide');
const isMissing = (value: unknown): value is null | undefined => value === undefined || value === null;

function textIn(map: JsonMap, member: string): string {
  const value = map[member];
  if (typeof value !== 'string') throw unreadable();
  return value;
}
function numberIn(map: JsonMap, member: string): number {
  const value = map[member];
  if (typeof value !== 'number') throw unreadable();
  return value;
}
function listIn(map: JsonMap, member: string): readonly unknown[] {
  const value = map[member] ?? [];
  if (!Array.isArray(value)) throw unreadable();
  return value as readonly unknown[];
}
const mapsIn = (map: JsonMap, member: string): readonly JsonMap[] =>
  listIn(map, member).map((value) => {
    if (!isJsonMap(value)) throw unreadable();
    return value;
  });

/** Also `2026-9-5`, as a hand might have written it. */
function readDay(value: unknown): Day {
  const [, year, month, day] = /^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(String(value)) ?? [];
  if (!year) throw unreadable();
  return new Date(Date.UTC(Number(year), Number(month) - 1, Number(day))).toISOString().slice(0, 10);
}
