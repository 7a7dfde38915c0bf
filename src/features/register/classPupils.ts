import { isImpossibleDay, type Day } from '../../core/clock';
import { addDays, daysBetween } from '../../core/days';
import { normaliseSearchText } from '../../core/searchText';
import type { PupilRecord } from '../../data/records';
import { comparePupilsByName, sortPupilsByName } from '../../data/pupilOrder';
import { sexOf } from '../pupils';
import {
  RegisterRuleError,
  pupilsById,
  type AttendanceRegister,
  type RegisterPupil,
  type RegisterSex,
} from '../../data/attendanceRegister';

/**
 * Brings the register's pupils in step with the class list; the same register where nothing changed. A new pupil counts
 * from today on, and one who left a `complete` list until today. Where the phone's date was lost, the next list that comes
 * with a true one tells since when a new pupil counts.
 */
export function syncRegisterPupils(
  register: AttendanceRegister,
  classPupils: readonly PupilRecord[],
  today: Day,
  complete: boolean,
): AttendanceRegister {
  const listed = new Map(classPupils.filter(({ student_id }) => student_id).map((pupil) => [pupil.student_id, pupil]));
  const before = [...register.pupils.values()];
  const namesakeSince = new Map<string, Day>();
  for (const [id, pupil] of listed) {
    const name = normaliseSearchText(nameOf(pupil));
    const since = register.pupils.get(id)?.entry ?? (register.pupils.has(id) || !register.initialised ? '' : today);
    if (since < (namesakeSince.get(name) ?? '~')) namesakeSince.set(name, since);
  }
  const pupils = before.map((pupil) => {
    const inClass = listed.get(pupil.id);
    if (inClass) {
      const { entry, exit, exitChosen } = pupil;
      const name = nameOf(inClass) || pupil.name;
      const sex = letterOf(inClass);
      const returns = complete && exit !== undefined && !exitChosen;
      const enters = entry !== undefined && isImpossibleDay(entry) && !isImpossibleDay(today);
      if (name === pupil.name && sex === pupil.sex && !returns && !enters) return pupil;
      const known = returns ? withReturn(pupil, today) : pupil;
      return { ...known, name, sex, ...(enters && { entry: today }) };
    }
    if (!complete || listed.size === 0) return pupil;
    // Gone from the list too: should the pupil come back to it, the register follows.
    if (pupil.exit) return pupil.exitChosen ? { ...pupil, exitChosen: undefined } : pupil;
    return withoutDouble(pupil, register, namesakeSince.get(normaliseSearchText(pupil.name)), today);
  });
  for (const [id, pupil] of listed)
    if (!register.pupils.has(id))
      pupils.push({ id, name: nameOf(pupil), sex: letterOf(pupil), ...(register.initialised && { entry: today }) });
  const ordered = inClassOrder(pupils, classPupils);
  const initialised = register.initialised || listed.size > 0;
  const isSame =
    initialised === register.initialised &&
    ordered.length === before.length &&
    ordered.every((pupil, index) => pupil === before[index]);
  return isSame ? register : { ...register, initialised, pupils: pupilsById(ordered) };
}

/**
 * A pupil who has left the list is counted until today. Somebody of the same name who stays may be the same child, entered
 * twice or typed anew: then nobody is counted twice, unless the one who leaves was absent meanwhile.
 */
function withoutDouble(
  pupil: RegisterPupil,
  { absences }: AttendanceRegister,
  namesakeSince: Day | undefined,
  today: Day,
): RegisterPupil {
  const { id, entry = '' } = pupil;
  const tomorrow = addDays(today, 1);
  const left = { ...pupil, exit: entry >= tomorrow ? addDays(entry, 1) : tomorrow };
  if (namesakeSince === undefined) return left;
  if ([...absences.values()].some(({ pupilId, day }) => pupilId === id && day >= namesakeSince)) return left;
  if (namesakeSince <= entry) return { ...left, double: true };
  return daysBetween(namesakeSince, today) < 7 ? { ...left, exit: namesakeSince } : left;
}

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
