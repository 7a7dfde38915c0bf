import type { Day } from '../../core/clock';
import { addDays } from '../../core/days';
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
 * from today on, and one who left a `complete` list until today.
 */
export function syncRegisterPupils(
  register: AttendanceRegister,
  classPupils: readonly PupilRecord[],
  today: Day,
  complete: boolean,
): AttendanceRegister {
  const listed = new Map(classPupils.filter(({ student_id }) => student_id).map((pupil) => [pupil.student_id, pupil]));
  const before = [...register.pupils.values()];
  const pupils = before.map((pupil) => {
    const inClass = listed.get(pupil.id);
    if (inClass) {
      const { entry, exit, exitChosen } = pupil;
      const name = nameOf(inClass) || pupil.name;
      const sex = letterOf(inClass);
      const returns = complete && exit !== undefined && !exitChosen;
      if (name === pupil.name && sex === pupil.sex && !returns) return pupil;
      return returns ? { id: pupil.id, name, sex, ...(entry && { entry }) } : { ...pupil, name, sex };
    }
    if (!complete || listed.size === 0) return pupil;
    // Gone from the list too: should the pupil come back to it, the register follows.
    if (pupil.exit) return pupil.exitChosen ? { ...pupil, exitChosen: undefined } : pupil;
    const tomorrow = addDays(today, 1);
    return { ...pupil, exit: pupil.entry && pupil.entry >= tomorrow ? addDays(pupil.entry, 1) : tomorrow };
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

/** Counts the pupil until this day, itself included; without one, the pupil is in the class. */
export function withLastDay(pupil: RegisterPupil, last: Day | undefined): RegisterPupil {
  if (!last) return { ...pupil, exit: undefined, exitChosen: undefined };
  if (pupil.entry && last < pupil.entry)
    throw new RegisterRuleError("Le dernier jour compté ne peut pas précéder la date d'entrée.");
  return { ...pupil, exit: addDays(last, 1), exitChosen: true };
}
