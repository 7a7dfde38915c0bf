import { parseBirthDate } from '../../core/birthDates';
import { isImpossibleDay, type Day } from '../../core/clock';
import { addDays, daysBetween } from '../../core/days';
import { normaliseSearchText } from '../../core/searchText';
import type { PupilRecord } from '../../data/records';
import { comparePupilsByName, sortPupilsByName } from '../../data/pupilOrder';
import { fieldText, sexOf } from '../pupils';
import {
  RegisterRuleError,
  daysWithCall,
  pupilsById,
  type AttendanceRegister,
  type RegisterPupil,
  type RegisterSex,
} from '../../data/attendanceRegister';
import { isInClassOn } from './registerModel';

/** A class list is seldom complete on the day when the register first sees it. */
const daysToSettle = 14;

/**
 * Brings the register's pupils in step with the class list; the same register where nothing changed. Until the class has
 * settled, who is added was there from the start; later a new pupil counts from today on, and one who left a `complete`
 * list until today. Where the phone's date was lost, the next list that comes with a true one tells since when.
 */
export function syncRegisterPupils(
  register: AttendanceRegister,
  classPupils: readonly PupilRecord[],
  today: Day,
  complete: boolean,
): AttendanceRegister {
  const listed = classPupils.filter(({ student_id }) => student_id).map((pupil) => registerPupilOf(pupil, today));
  const before = [...register.pupils.values()];
  const isFirst = !register.initialised || (register.firstSeen && isImpossibleDay(register.firstSeen));
  const firstSeen = isFirst && listed.length > 0 ? today : register.firstSeen;
  const isSettling = firstSeen && !isImpossibleDay(today) && daysBetween(firstSeen, today) < daysToSettle;
  const knownTwins = twinsIn(before);
  // typed anew, a child has been counted under the other entry until now
  const entryOf = (pupil: RegisterPupil): Day | undefined =>
    !register.initialised || (isSettling && knownTwins(pupil).length === 0) ? undefined : today;

  const inClass = new Map<string, RegisterPupil>();
  for (const pupil of listed) {
    const known = register.pupils.get(pupil.id);
    if (!known) {
      const entry = entryOf(pupil);
      inClass.set(pupil.id, entry ? { ...pupil, entry } : pupil);
      continue;
    }
    const { entry, exit, exitChosen } = known;
    const told = { name: pupil.name || known.name, sex: pupil.sex, born: pupil.born };
    const returns = complete && exit !== undefined && !exitChosen;
    const enters = entry !== undefined && isImpossibleDay(entry) && !isImpossibleDay(today);
    const isSame = told.name === known.name && told.sex === known.sex && told.born === known.born;
    const dated = { ...(returns ? withReturn(known, today) : known), ...(enters && { entry: entryOf(pupil) }) };
    inClass.set(pupil.id, isSame && !returns && !enters ? known : { ...dated, ...told });
  }
  const twinsInClass = twinsIn(inClass.values());
  const pupils = before.map((pupil) => {
    if (inClass.has(pupil.id)) return inClass.get(pupil.id)!;
    if (!complete || listed.length === 0) return pupil;
    // Gone from the list too: should the pupil come back to it, the register follows.
    if (pupil.exit) return pupil.exitChosen ? { ...pupil, exitChosen: undefined } : pupil;
    return withoutDouble(pupil, register, twinsInClass(pupil), today);
  });
  for (const [id, pupil] of inClass) if (!register.pupils.has(id)) pupils.push(pupil);
  const ordered = inClassOrder(pupils, classPupils);
  const initialised = register.initialised || listed.length > 0;
  const isSame =
    initialised === register.initialised &&
    firstSeen === register.firstSeen &&
    ordered.length === before.length &&
    ordered.every((pupil, index) => pupil === before[index]);
  if (isSame) return register;
  return { ...withPupils(register, pupilsById(ordered)), initialised, firstSeen };
}

/**
 * Who was there from the start, or was taken out by mistake, was not called on the days when the register did not have
 * them: their absences are still to be noted.
 */
export function withPupils(
  register: AttendanceRegister,
  pupils: ReadonlyMap<string, RegisterPupil>,
): AttendanceRegister {
  const joined = [...pupils.values()].flatMap((pupil) => {
    const known = register.pupils.get(pupil.id);
    if (!known) return pupil.entry ? [] : { pupil, missingSince: '' };
    return known.exit && !pupil.exit ? { pupil, missingSince: known.exit } : [];
  });
  if (joined.length === 0) return { ...register, pupils };
  const isMissed = (day: Day) => joined.some((one) => day >= one.missingSince && isInClassOn(one.pupil, day));
  const missed = [...daysWithCall(register)].filter(isMissed);
  return { ...register, pupils, begunCalls: new Set([...register.begunCalls, ...missed]) };
}

/** Finds who may be the same child, entered twice: of one name, and not known to be born on another day. */
export function twinsIn(pupils: Iterable<RegisterPupil>): (pupil: RegisterPupil) => readonly RegisterPupil[] {
  let byName: Map<string, RegisterPupil[]> | undefined;
  return ({ id, name, born }) => {
    if (!byName) {
      byName = new Map();
      for (const pupil of pupils) {
        const key = normaliseSearchText(pupil.name);
        byName.set(key, [...(byName.get(key) ?? []), pupil]);
      }
    }
    const namesakes = byName.get(normaliseSearchText(name)) ?? [];
    return namesakes.filter((other) => other.id !== id && (!born || !other.born || born === other.born));
  };
}

/**
 * A pupil who has left the list is counted until today. A twin who stays may be the same child, entered twice or typed anew:
 * then nobody is counted twice, unless the one who leaves was absent meanwhile.
 */
function withoutDouble(
  pupil: RegisterPupil,
  { absences }: AttendanceRegister,
  twins: readonly RegisterPupil[],
  today: Day,
): RegisterPupil {
  const { id, entry = '' } = pupil;
  const tomorrow = addDays(today, 1);
  const left = { ...pupil, exit: entry >= tomorrow ? addDays(entry, 1) : tomorrow };
  const [twinSince] = twins.map((twin) => twin.entry ?? '').toSorted();
  if (twinSince === undefined) return left;
  if ([...absences.values()].some(({ pupilId, day }) => pupilId === id && day >= twinSince)) return left;
  if (twinSince <= entry) return { ...left, double: true };
  return daysBetween(twinSince, today) < 7 ? { ...left, exit: twinSince } : left;
}

const registerPupilOf = (pupil: PupilRecord, today: Day): RegisterPupil => ({
  id: pupil.student_id,
  name: nameOf(pupil),
  sex: letterOf(pupil),
  born: parseBirthDate(fieldText(pupil.date_naissance), today),
});
const nameOf = ({ nom, prenoms }: PupilRecord): string => `${nom ?? ''} ${prenoms ?? ''}`.trim();
function letterOf(pupil: PupilRecord): RegisterSex {
  const sex = sexOf(pupil);
  return sex === 'M' ? 'G' : (sex ?? '');
}

/** In the order of the class; who has left it stands where the name would. */
function inClassOrder(pupils: readonly RegisterPupil[], classPupils: readonly PupilRecord[]): readonly RegisterPupil[] {
  const places = new Map(sortPupilsByName(classPupils).map(({ student_id }, place) => [student_id, place]));
  const placeOf = ({ id }: RegisterPupil) => places.get(id);
  const ordered = pupils
    .filter((pupil) => placeOf(pupil) !== undefined)
    .toSorted((one, other) => placeOf(one)! - placeOf(other)!);
  for (const gone of pupils) {
    if (placeOf(gone) !== undefined) continue;
    const next = ordered.findIndex(({ name }) => comparePupilsByName({ nom: gone.name }, { nom: name }) < 0);
    ordered.splice(next < 0 ? ordered.length : next, 0, gone);
  }
  return ordered;
}

/** Nothing while the pupil is in the class. */
export const lastCountedDay = ({ exit }: RegisterPupil): Day | undefined => exit && addDays(exit, -1);

/** Counts the pupil from this day on; without one, from the start of the register on. */
export function withEntry(pupil: RegisterPupil, entry: Day | undefined): RegisterPupil {
  if (entry && pupil.exit && pupil.exit <= entry)
    throw new RegisterRuleError("La date d'entrée doit être avant le dernier jour compté.");
  return { ...pupil, entry };
}

/** In the class again, as if never away where that was not a week: somebody had taken the wrong pupil out. */
export function withReturn(pupil: RegisterPupil, today: Day): RegisterPupil {
  const { exit, away = [] } = pupil;
  const inClass = { ...pupil, exit: undefined, exitChosen: undefined, double: undefined };
  if (!exit || daysBetween(exit, today) < 7) return inClass;
  return { ...inClass, away: [...away, { from: exit, to: today }] };
}

/** Corrects when a pupil came back who had been away. */
export function withReturnDay(pupil: RegisterPupil, day: Day): RegisterPupil {
  const { from } = pupil.away!.at(-1)!;
  const others = pupil.away!.slice(0, -1);
  const away = day > from ? [...others, { from, to: day }] : others;
  return { ...pupil, away: away.length > 0 ? away : undefined };
}

/** Counts the pupil until this day, itself included. */
export function withLastDay(pupil: RegisterPupil, last: Day): RegisterPupil {
  if (pupil.entry && last < pupil.entry)
    throw new RegisterRuleError("Le dernier jour compté ne peut pas précéder la date d'entrée.");
  return { ...pupil, exit: addDays(last, 1), exitChosen: true, double: undefined };
}
