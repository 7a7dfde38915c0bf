import { isImpossibleDay, type Day } from '../../core/clock';
import { addDays } from '../../core/days';
import type { PupilRecord } from '../../data/records';
import { comparePupilsByName, sortPupilsByName } from '../../data/pupilOrder';
import { sexOf } from '../pupils';
import {
  RegisterRuleError,
  isInClassOn,
  pupilsById,
  type AttendanceRegister,
  type RegisterPupil,
  type RegisterSex,
} from '../../data/attendanceRegister';

// Since when is a pupil in the class? The register knows who was called on each day, and asks for the rest.

/**
 * Brings the register's pupils in step with the class list; the same register where nothing changed. Who comes before any day
 * was called without him was there from the start. Later he counts from today on, until the teacher has said since when; and
 * who left a `complete` list until today. Who was never called, such as those of an import that was taken back, leaves the
 * register too.
 */
export function syncRegisterPupils(
  register: AttendanceRegister,
  classPupils: readonly PupilRecord[],
  today: Day,
  complete: boolean,
): AttendanceRegister {
  const before = [...register.pupils.values()];
  const listed = new Map(classPupils.filter(({ student_id }) => student_id).map((pupil) => [pupil.student_id, pupil]));
  const called = [...register.calls.keys()];
  const arrived = called.length > 0 ? ({ entry: today, uncalled: called, unasked: true } as const) : {};

  const inStep = (pupil: RegisterPupil): RegisterPupil | [] => {
    const record = listed.get(pupil.id);
    if (!record) {
      if (!complete || listed.size === 0) return pupil;
      // Gone from the list too: should the pupil come back to it, the register follows.
      if (pupil.exit) return pupil.exitChosen ? { ...pupil, exitChosen: undefined } : pupil;
      const wasCalled = called.some((day) => isInClassOn(pupil, day) && !pupil.uncalled?.includes(day));
      const wasAbsent = [...register.absences.values()].some(({ pupilId }) => pupilId === pupil.id);
      return wasCalled || wasAbsent ? { ...pupil, exit: addDays(today, 1) } : [];
    }
    const { name, sex } = registerPupilOf(record);
    const told = { name: name || pupil.name, sex };
    if (complete && pupil.exit && !pupil.exitChosen) return { ...withReturn(pupil, today, called), ...told };
    return told.name === pupil.name && sex === pupil.sex ? pupil : { ...pupil, ...told };
  };
  const added = [...listed.values()].filter(({ student_id }) => !register.pupils.has(student_id));
  const pupils = [...before.flatMap(inStep), ...added.map((record) => ({ ...registerPupilOf(record), ...arrived }))];
  const ordered = inClassOrder(pupils, classPupils);
  const isSame = ordered.length === before.length && ordered.every((pupil, index) => pupil === before[index]);
  return isSame ? register : { ...register, pupils: pupilsById(ordered) };
}

/**
 * Of whom the teacher is still to say since when they are in the class, where a call was taken before. Who came while the
 * phone's date was wrong came today.
 */
export const unaskedPupils = ({ pupils, calls }: AttendanceRegister, today: Day): readonly RegisterPupil[] =>
  [...pupils.values()].flatMap((pupil) => {
    const { unasked, entry, exit } = pupil;
    if (!unasked || exit) return [];
    const added = entry && (isImpossibleDay(entry) || entry > today) ? { ...pupil, entry: today } : pupil;
    return [...calls.keys()].some((day) => !isInClassOn(added, day)) ? added : [];
  });

/** The teacher has said since when: all the time, since a `day`, or from the one on which each was added or came back. */
export const withAnswer = (pupils: readonly RegisterPupil[], wereThere: boolean, day?: Day): readonly RegisterPupil[] =>
  pupils.map((pupil) => ({ ...(wereThere || day ? inClassSince(pupil, day) : pupil), unasked: undefined }));
const inClassSince = (pupil: RegisterPupil, day: Day | undefined): RegisterPupil =>
  pupil.away ? withReturnDay(pupil, day ?? pupil.away.at(-1)!.from) : withEntry(pupil, day);

const registerPupilOf = (pupil: PupilRecord): RegisterPupil => ({
  id: pupil.student_id,
  name: nameOf(pupil),
  sex: letterOf(pupil),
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

/**
 * In the class again; as if never away where no day was called meanwhile, with him or without: his last day may have been
 * corrected since.
 */
export function withReturn(pupil: RegisterPupil, today: Day, called: readonly Day[]): RegisterPupil {
  const { exit, away = [] } = pupil;
  const inClass = { ...pupil, exit: undefined, exitChosen: undefined };
  if (!exit || !called.some((day) => exit <= day && day < today)) return inClass;
  return { ...inClass, away: [...away, { from: exit, to: today }], unasked: true };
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
  // whom the class list lacks comes back with it, whatever his last day
  return { ...pupil, exit: addDays(last, 1), exitChosen: pupil.exit ? pupil.exitChosen : true };
}

/** One child under two entries: there, and called, whenever one of them was. */
export function withDaysOf(pupil: RegisterPupil, other: RegisterPupil): RegisterPupil {
  const both = [pupil, other];
  const isThere = (day: Day) => both.some((one) => isInClassOn(one, day));
  const wasCalled = (day: Day) => both.some((one) => isInClassOn(one, day) && !one.uncalled?.includes(day));
  const dates = both.flatMap(({ entry = '', exit = '', away = [] }) => [
    ...[entry, exit],
    ...away.flatMap(({ from, to }) => [from, to]),
  ]);
  /** Came, left, came back, left… */
  const turns: Day[] = [];
  for (const day of dates.toSorted()) if (isThere(day) === (turns.length % 2 === 0)) turns.push(day);
  const [entry, ...later] = turns;
  if (entry === undefined) return pupil;
  const exit = later.length % 2 === 0 ? undefined : later.pop();
  const away = later.flatMap((from, index) => (index % 2 === 0 ? { from, to: later[index + 1]! } : []));
  return {
    ...{ ...pupil, exit, exitChosen: exit ? pupil.exitChosen : undefined },
    entry: entry || undefined,
    away: away.length > 0 ? away : undefined,
    uncalled: [...new Set(both.flatMap(({ uncalled = [] }) => uncalled))].filter((day) => !wasCalled(day)),
    unasked: pupil.unasked && other.unasked,
  };
}
