import { compareTexts } from '../../core/compareTexts';
import type { Day } from '../../core/clock';
import { addDays } from '../../core/days';
import { foldForSearch } from '../../core/searchText';
import type { PupilRecord } from '../../data/records';
import type { AttendanceRegister, RegisterPupil } from './attendanceRegister';
import { RegisterRuleError } from './registerYear';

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
  const known = new Set(register.pupils.map(({ id }) => id));
  const pupils = register.pupils.map((pupil) => {
    const inClass = listed.get(pupil.id);
    if (inClass) {
      const { entry, exit, exitChosen } = pupil;
      const name = nameOf(inClass) || pupil.name;
      const sex = sexOf(inClass);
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
    if (!known.has(id))
      pupils.push({ id, name: nameOf(pupil), sex: sexOf(pupil), ...(register.initialised && { entry: today }) });
  const initialised = register.initialised || listed.size > 0;
  const isSame =
    initialised === register.initialised &&
    pupils.length === register.pupils.length &&
    pupils.every((pupil, index) => pupil === register.pupils[index]);
  return isSame ? register : { ...register, initialised, pupils };
}

const nameOf = ({ nom, prenoms }: PupilRecord): string => `${nom ?? ''} ${prenoms ?? ''}`.trim();
const sexOf = ({ sexe }: PupilRecord): string => (sexe === 'F' ? 'F' : 'G');

export function sortRegisterPupils(register: AttendanceRegister): AttendanceRegister {
  const keys = new Map(register.pupils.map((pupil) => [pupil, foldForSearch(pupil.name)]));
  const pupils = register.pupils.toSorted((one, other) => compareTexts(keys.get(one)!, keys.get(other)!));
  return { ...register, pupils };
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
