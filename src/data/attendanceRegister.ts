import type { Day } from '../core/clock';
import { RuleError } from '../core/errors';
import { isJsonMap, type JsonMap } from './json';

/** A rule of the register refused; the message is shown as it is. */
export class RegisterRuleError extends RuleError {
  override name = 'RegisterRuleError';
}

/** The register of one class, as the phone keeps it. */
export interface AttendanceRegister {
  /** In percent: pupils below it are to be watched. */
  readonly threshold: number;
  /** By their identifier, in the order of the class. Who was called once stays. */
  readonly pupils: ReadonlyMap<string, RegisterPupil>;
  /** By `absenceKey`. */
  readonly absences: ReadonlyMap<string, RegisterAbsence>;
  /** In the order in which the days were closed. */
  readonly closedDays: ReadonlyMap<Day, ClosedDayType>;
  /**
   * The days that were called, and count. « commencé »: an absence was entered, but nobody has said yet that the others were
   * there. An absence on another day was announced: it tells of no call.
   */
  readonly calls: ReadonlyMap<Day, 'validé' | 'commencé'>;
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
  /** The first day counted; nothing: from the start of the register on. */
  readonly entry?: Day | undefined;
  /** The first day no longer counted. */
  readonly exit?: Day | undefined;
  /** Who left and came back is not counted in between. */
  readonly away?: readonly Stretch[] | undefined;
  /** The teacher chose it for a pupil whom the class list still names: the list does not take it back. */
  readonly exitChosen?: true | undefined;
  /** The days that were called without this pupil. */
  readonly uncalled?: readonly Day[] | undefined;
  /** The teacher is still to say since when this pupil is in the class. */
  readonly unasked?: true | undefined;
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
}

export const emptyRegister: AttendanceRegister = {
  threshold: 80,
  pupils: new Map(),
  absences: new Map(),
  closedDays: new Map(),
  calls: new Map(),
  appliedHolidays: new Set(),
};

export const isInClassOn = ({ entry, exit, away }: RegisterPupil, day: Day): boolean =>
  (!entry || day >= entry) && (!exit || day < exit) && !away?.some(({ from, to }) => from <= day && day < to);

export const pupilsById = (pupils: readonly RegisterPupil[]): ReadonlyMap<string, RegisterPupil> =>
  new Map(pupils.map((pupil) => [pupil.id, pupil]));
export const absenceKey = (pupilId: string, day: Day): string => `${pupilId}|${day}`;

/** Fails where the text is no register: it must then never be written over. */
export function parseRegisterText(stored: string): AttendanceRegister {
  const json: unknown = JSON.parse(stored);
  if (!isJsonMap(json) || !['eleves', 'absences', 'fermes'].every((list) => Array.isArray(json[list])))
    throw unreadable();
  const pupils = new Map<string, RegisterPupil>();
  /** 2.0.0 kept who had been entered twice or by mistake, and counted them on no day. */
  const doubles = new Set<string>();
  for (const stored of mapsIn(json, 'eleves')) {
    const pupil = readPupil(stored);
    if (pupils.has(pupil.id)) throw new RegisterRuleError(`identifiant d'élève en double : '${pupil.id}'`);
    pupils.set(pupil.id, pupil);
    if (stored['doublon'] === true) doubles.add(pupil.id);
  }
  const absences = new Map<string, RegisterAbsence>();
  const called = new Set(listIn(json, 'appels').map(readDay));
  for (const stored of mapsIn(json, 'absences')) {
    const absence = readAbsence(stored);
    if (!pupils.has(absence.pupilId)) throw new RegisterRuleError(`élève inconnu : '${absence.pupilId}'`);
    if (stored['annoncee'] !== true) called.add(absence.day);
    if (!doubles.has(absence.pupilId)) absences.set(absenceKey(absence.pupilId, absence.day), absence);
  }
  for (const id of doubles) pupils.delete(id);
  const begun = new Set(listIn(json, 'appels_a_valider').map(readDay));
  const register = {
    threshold: isMissing(json['seuil']) ? 80 : numberIn(json, 'seuil'),
    pupils,
    absences,
    closedDays: new Map(mapsIn(json, 'fermes').map((closed) => [readDay(closed['j']), closedDayTypeOf(closed['t'])])),
    calls: new Map(Array.from(called, (day) => [day, begun.has(day) ? 'commencé' : 'validé'] as const)),
    appliedHolidays: new Set(listIn(json, 'conges_officiels').map(String)),
  };
  return json['version'] === 1 ? withUncalled(register) : register;
}

/** The first form did not note who was called: whoever was in the class. */
function withUncalled(register: AttendanceRegister): AttendanceRegister {
  const called = [...register.calls.keys()];
  const pupils = Array.from(register.pupils.values(), (pupil) => {
    const uncalled = called.filter((day) => !isInClassOn(pupil, day));
    return uncalled.length > 0 ? { ...pupil, uncalled } : pupil;
  });
  return { ...register, pupils: pupilsById(pupils) };
}

export const registerToJson = (register: AttendanceRegister): JsonMap => ({
  version: 2,
  seuil: register.threshold,
  // what is missing leaves no key in the text
  eleves: Array.from(register.pupils.values(), (pupil) => ({
    id: pupil.id,
    nom: pupil.name,
    sexe: pupil.sex,
    entree: pupil.entry,
    sortie: pupil.exit,
    sortie_choisie: pupil.exitChosen,
    absent_entre: pupil.away?.map(({ from, to }) => ({ du: from, au: to })),
    non_appele: pupil.uncalled,
    a_demander: pupil.unasked,
  })),
  absences: Array.from(register.absences.values(), ({ pupilId, day, value, period, justified }) => ({
    e: pupilId,
    j: day,
    v: value,
    p: period,
    jus: justified || undefined,
    annoncee: register.calls.has(day) ? undefined : true,
  })),
  fermes: [...register.closedDays].map(([day, type]) => ({ j: day, t: type })),
  appels: sorted(register.calls.keys()),
  appels_a_valider: sorted([...register.calls].flatMap(([day, call]) => (call === 'commencé' ? day : []))),
  conges_officiels: sorted(register.appliedHolidays),
});
const sorted = (texts: Iterable<string>): readonly string[] | undefined => {
  const all = [...texts].toSorted();
  return all.length > 0 ? all : undefined;
};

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
    ...(!isMissing(pupil['entree']) && { entry: readDay(pupil['entree']) }),
    ...(!isMissing(pupil['sortie']) && { exit: readDay(pupil['sortie']) }),
    ...(pupil['sortie_choisie'] === true && { exitChosen: true }),
    ...(!isMissing(pupil['absent_entre']) && {
      away: mapsIn(pupil, 'absent_entre').map(({ du, au }) => ({ from: readDay(du), to: readDay(au) })),
    }),
    ...(!isMissing(pupil['non_appele']) && { uncalled: listIn(pupil, 'non_appele').map(readDay) }),
    ...(pupil['a_demander'] === true && { unasked: true }),
  };
}

function readAbsence(absence: JsonMap): RegisterAbsence {
  const [pupilId, day, value] = [textIn(absence, 'e'), readDay(absence['j']), numberIn(absence, 'v')];
  const period = isMissing(absence['p']) ? undefined : textIn(absence, 'p');
  const justified = absence['jus'] === true;
  if (value === 2) {
    if (period !== undefined) throw new RegisterRuleError("une journée entière (1/1) n'a pas de période");
    return { pupilId, day, value, justified };
  }
  if (value !== 1) throw new RegisterRuleError(`valeur d'absence invalide : ${value} (attendu 1 ou 2)`);
  const half = period ?? 'M';
  if (half !== 'M' && half !== 'A') throw new RegisterRuleError(`période invalide : '${half}' (attendu 'M' ou 'A')`);
  return { pupilId, day, value, period: half, justified };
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
