/*
 * Brings the entries of one pupil down to the one that stays, and passes on to it what the others
 * had. whatIsNoted first gathers what is known of each entry, after asking the server; from that,
 * one entry of each group is chosen and marksToPass decides which others can go. Once the teacher
 * agrees, fields, marks and the rest are passed on before the trash takes the doubles. The undo
 * relies on what was remembered on the way: filled, passed, gone and takeBack.
 */
import { dequal } from 'dequal/lite';
import type { App } from '../../../app';
import { boundPupils, passOn } from '../../../classWork';
import { compareTexts } from '../../../core/compareTexts';
import { RuleError } from '../../../core/errors';
import { classLevelOf, isKindergartenLevel } from '../../../core/levels';
import { counted } from '../../../core/numbers';
import { restoreMark, withdrawMark } from '../../../data/client/markEdits';
import { updatePupil } from '../../../data/client/pupilEdits';
import { loadSchool, refreshClassMarks } from '../../../data/client/schoolData';
import { hasPendingCreation } from '../../../data/mainStore/queue';
import { readClassMarks } from '../../../data/mainStore/reading';
import { kindergartenRecords, remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { pupilFields, type PupilFields, type PupilRecord } from '../../../data/records';
import { confirm } from '../../../ui/ConfirmDialog';
import { readRegister } from '../../calendar';
import { classHub, told, placeOfClass, type ClassEntry } from '../../schools';
import { pupilFullName } from '../../pupils';
import { putDoublesInTrash, takePupilsBack } from '../pupilTrash';
import { marksToPass, type GivenMark } from './marksToPass';

/** One pupil stays of each group, with the marks and all else that was known of the others; these go into the trash. */
export async function putDoublesAway(app: App, entry: ClassEntry, groups: readonly PupilRecord[][]): Promise<void> {
  const { api, navigator } = app;
  const place = placeOfClass(entry);
  await told(app, 'Les doublons sont toujours là.', async () => {
    const { isThere, withWork, mustStay, marksOf, calledSince } = await whatIsNoted(app, entry);
    // where the other phone has just put one away, that one's double must stay
    const standing = groups.map((group) => group.filter(isThere)).filter(({ length }) => length > 1);
    // The notice was out of date; classHub is told, and the teacher is asked nothing.
    if (standing.length === 0) {
      await app.service(classHub).received();
      return false;
    }
    const doubles = standing.flatMap((group) => {
      // The first after sorting stays. Bound entries come first, then those with marks, then the
      // one the register has called the longest, then the one with more filled fields: with all
      // else equal, 9 fields stay and 6 go.
      const [kept, ...others] = group.toSorted(
        (one, other) =>
          Number(mustStay.has(other.student_id)) - Number(mustStay.has(one.student_id)) ||
          Number(withWork.has(other.student_id)) - Number(withWork.has(one.student_id)) ||
          compareTexts(calledSince(one), calledSince(other)) ||
          filledFields(other) - filledFields(one),
      );
      const [away, marks]: [PupilRecord[], GivenMark[]] = [[], []];
      for (const other of others) {
        // Marks already taken over count as well. If the second entry passes a 12 in Dictee, a
        // third with 17 there is in conflict and stays. An empty list is no conflict: an entry
        // with nothing to pass can go.
        const passing = marksToPass(marksOf(other), [...marksOf(kept!), ...marks]);
        if (!passing || mustStay.has(other.student_id)) continue;
        away.push(other);
        marks.push(...passing);
      }
      return away.length > 0 ? [{ kept: kept!, away, marks }] : [];
    });
    if (doubles.length === 0)
      throw new RuleError(
        'Leurs notes diffèrent, ou chacun a des évaluations : supprimez vous-même celui qui est de trop.',
      );
    // Names at most five: of seven, five are listed and two counted.
    const names = doubles.slice(0, 5).map(({ kept }) => pupilFullName(kept));
    const more = doubles.length > names.length ? ` et ${counted(doubles.length - names.length, 'autre')}` : '';
    const agreed = await confirm(navigator, {
      title: `Ranger ${counted(doubles.length, 'doublon')} ?`,
      text: `${names.join(', ')}${more} : un seul reste, avec les notes, les renseignements, les absences, les kits et le groupe d'EPS des deux. L'autre va dans la corbeille.`,
      yes: 'Ranger',
    });
    if (!agreed) return false;
    // Remembers exactly what was written into each entry, so that the undo can empty those fields
    // and no others.
    const filled = new Map<string, PupilFields>();
    for (const { kept, away } of doubles) {
      const missing = missingFields(kept, away);
      if (Object.keys(missing).length === 0) continue;
      await updatePupil(api, place, kept.student_id, missing);
      filled.set(kept.student_id, missing);
    }
    // The id after the spread replaces that of the entry which goes; all else about the mark stays
    // as it was given.
    const passed = doubles.flatMap(({ kept, marks }) =>
      marks.map((mark) => ({
        ...{ ...mark, student_id: kept.student_id, niveau: classLevelOf(entry.record) ?? '' },
        ...{ school_id: entry.schoolId, classroom_id: entry.record.classroom_id, annee_scolaire: entry.schoolYear },
      })),
    );
    for (const mark of passed) await restoreMark(api, mark);
    // From each id that goes to the id that stays; several may lead to the same one.
    const pairs = new Map(
      doubles.flatMap(({ kept, away }) => away.map(({ student_id }) => [student_id, kept.student_id] as const)),
    );
    const gone = [...pairs.keys()];
    const takeBack = await passOn(app, entry, entry, pairs);
    await putDoublesInTrash(app, entry, pairs);
    navigator.showTimedMessage(`${counted(gone.length, 'doublon')} dans la corbeille.`, {
      label: 'Annuler',
      undone: `${counted(gone.length, 'doublon')} de retour dans la classe.`,
      run: async () => {
        // Runs only at « Annuler », when the class may have changed since.
        await emptyAgain(app, entry, filled); // two children of one name may have been taken for one
        await takePupilsBack(app, entry, gone);
        await takeBack();
        for (const mark of passed) await withdrawMark(api, mark);
      },
    });
    return true;
  });
}

/**
 * Their marks, as far as the phone can know them all; those with appreciations or records, which stay theirs; and since when
 * the register has called each.
 */
async function whatIsNoted(app: App, entry: ClassEntry) {
  const { api } = app;
  const { schoolId, schoolYear, record } = entry;
  const { classroom_id } = record;
  const store = (await api.getMainStore(true))!;
  const module = app.service(isKindergartenLevel(classLevelOf(record)) ? kindergartenRecords : remediationRecords);
  // the other phone may have noted something since
  if (!(await hasPendingCreation(store, { schoolId, classId: classroom_id }))) {
    // The three run together, and a failed load becomes undefined, so every failure ends in the
    // one message below. A local copy counts as a failure too, as it cannot show what another
    // phone noted.
    const [school, marks, recordsAreHere] = await Promise.all([
      loadSchool(api, schoolId).catch(() => undefined),
      refreshClassMarks(api, schoolId, classroom_id, schoolYear).catch(() => undefined),
      module.bringUpToDate([{ school_id: schoolId, classroom_id }], 30),
    ]);
    if (!school || school.fromLocalCopy || !marks || marks.fromLocalCopy || !recordsAreHere)
      throw new RuleError(
        "Ce qui a été noté sur un autre téléphone pour ces élèves n'a pas pu être vérifié. Il faut Internet, et votre compte ouvert sur ce téléphone.",
      );
  }
  // Read only after the refresh, so that the store already holds the marks just fetched.
  const marks = await readClassMarks(store, classroom_id, schoolId, schoolYear);
  const register = await readRegister(app, { classId: classroom_id, schoolYear });
  const mustStay = await boundPupils(app, entry);
  const withWork = new Set([...mustStay, ...marks.notes.map(({ student_id }) => student_id)]);
  // A mark without a number is neither passed on nor a conflict, though its pupil still counts as
  // having work.
  const marksOf = (pupil: PupilRecord) =>
    marks.notes.filter((mark): mark is GivenMark => mark.student_id === pupil.student_id && mark.note_obtenue !== null);
  const calledSince = ({ student_id }: PupilRecord): string => {
    const pupil = register?.pupils.get(student_id);
    // Sorted as text, no entry date comes first, then the dates in order, then 'never', since
    // digits stand before letters.
    return pupil ? (pupil.entry ?? '') : 'never';
  };
  const present = new Set(marks.eleves.map(({ student_id }) => student_id));
  const isThere = ({ student_id }: PupilRecord) => present.has(student_id);
  return { isThere, withWork, mustStay, marksOf, calledSince };
}

/** Those who stayed: what was corrected of them since stays. */
async function emptyAgain(app: App, entry: ClassEntry, filled: ReadonlyMap<string, PupilFields>): Promise<void> {
  const { entries } = await app.service(classHub).classes();
  const now = entries.find(({ record }) => record.classroom_id === entry.record.classroom_id)?.record.eleves ?? [];
  for (const pupil of now) {
    const names = Object.keys(filled.get(pupil.student_id) ?? {}) as (keyof PupilFields)[];
    // If « Calme » was filled in and still stands, it is emptied; if it has been changed to
    // something else, it stays. dequal compares by content, not by identity.
    const still = names.filter((name) => dequal(pupil[name], filled.get(pupil.student_id)![name]));
    if (still.length > 0)
      await updatePupil(
        app.api,
        placeOfClass(entry),
        pupil.student_id,
        Object.fromEntries(still.map((name) => [name, ''])),
      );
  }
}

/**
 * ordre neither counts as a filled field nor passes to the other entry.
 */
const fieldNames = (Object.keys(pupilFields) as (keyof PupilFields)[]).filter((name) => name !== 'ordre');
/**
 * Zero and false are values and count as filled.
 */
const isFilled = (value: unknown): boolean => value !== undefined && value !== null && value !== '';
const filledFields = (pupil: PupilRecord): number => fieldNames.filter((name) => isFilled(pupil[name])).length;

function missingFields(kept: PupilRecord, others: readonly PupilRecord[]): PupilFields {
  const found = fieldNames.flatMap((name) => {
    // What the entry has itself is never replaced. Otherwise the first of the others with a value
    // gives it, and a field that nobody has is left out.
    const value = isFilled(kept[name]) ? undefined : others.map((other) => other[name]).find(isFilled);
    return value === undefined ? [] : [[name, value] as const];
  });
  return Object.fromEntries(found);
}
