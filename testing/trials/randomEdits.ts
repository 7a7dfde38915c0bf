/*
 * Plays the teacher in a trial. `randomEdit` reads what one phone holds, lets the dice choose a
 * change and makes it through the client or store functions; `editApart` makes two phones change
 * the same record. Both take new values from a shared `Values`, so that a value found later points
 * to the edit that typed it, and both read what the phone shows just before a mark is typed,
 * because that goes along as `seen`.
 */
import { isDeepStrictEqual } from 'node:util';
import { NoConnectionError } from '../../src/core/errors';
import { eraseMark, saveComment, saveMark } from '../../src/data/client/markEdits';
import { addPupil, archivePupil, restorePupil, updatePupil } from '../../src/data/client/pupilEdits';
import { updateClass } from '../../src/data/client/schoolEdits';
import { readEvaluationTotals } from '../../src/data/mainStore/evaluationTotals';
import { keyOfMark, type EnteredMark } from '../../src/data/mainStore/markEdits';
import { changeSchoolLocally, createClassLocally, createSchoolLocally } from '../../src/data/mainStore/schoolEdits';
import type { MarkKey } from '../../src/data/records';
import type { MainStore } from '../../src/data/mainStore/mainStore';
import type { Dice } from './dice';
import { withoutYear, type Edit, type TrialPhone } from './trialPhone';

export const year = '2026-2027';
const years = (after: number) => `${2027 + after}-${2028 + after}`;
const pupilFields = ['nom', 'matricule', 'contacts', 'conduite'] as const;
const subjects = ['Dictee', 'Mathematiques'] as const;

/** Values that come only once, so that each can be followed to the backend. */
export class Values {
  /**
   * Texts, marks and totals share this counter, so no number serves twice, even across kinds:
   * after `T1` the next mark is 0.00002 and the next total 20.00003. Marks therefore stay far
   * below the totals.
   */
  #last = 0;
  text = (): string => `T${++this.#last}`;
  mark = (): number => ++this.#last / 100_000;
  total = (): number => 20 + ++this.#last / 100_000;
  #years = 0;
  /**
   * Unlike the others, years repeat: from 2027-2028 to 2086-2087, then the 61st is 2027-2028
   * again. None of them equals the starting `year`.
   */
  year = (): string => years(this.#years++ % 60);
}

/** Something that the teacher does on one phone; nothing where the phone holds nothing to do it to. */
export async function randomEdit({ app, store, edits }: TrialPhone, dice: Dice, values: Values): Promise<unknown> {
  const { api } = app;
  const pupil = await anyRow(store, dice, 'eleves', 'student_id, classroom_id, school_id, retire');
  const schoolClass = await anyRow(store, dice, 'classes', 'classroom_id, school_id');
  const school = await anyRow(store, dice, 'ecoles', 'school_id');
  // The online way can only reject with a connection error, so the change has to come from `work`
  // on the phone's own store.
  const onPhone = <T>(work: (open: MainStore) => Promise<T>) =>
    api.writeLocalFirst({ scope: 'ecoles' }, () => Promise.reject(new NoConnectionError()), work);

  // A phone without a school must get one first, since everything below hangs on it. Otherwise one
  // draw in 40 adds another; the class and pupil steps that follow work alike.
  if (!school || dice.below(40) === 0)
    return onPhone((open) => createSchoolLocally(open, { nom: values.text(), annee_scolaire: year }));
  if (!schoolClass || dice.below(25) === 0)
    return onPhone((open) =>
      createClassLocally(open, school.school_id!, { nom: values.text(), niveau: 'CM2', annee_scolaire: year }),
    );
  const place = { schoolId: schoolClass.school_id!, classId: schoolClass.classroom_id! };
  if (!pupil || dice.below(8) === 0) return addPupil(api, place, { nom: values.text(), prenoms: 'Awa' });

  const { student_id = '', classroom_id = '', school_id = '' } = pupil;
  // The pupil was drawn independently of the class, so its own class and school are used here
  // rather than `place`.
  const at = { schoolId: school_id, classId: classroom_id };
  const annee_scolaire = await yearOf(store, classroom_id);
  // Of a class that has never come to this phone, the trash alone shows pupils: no screen leads to their marks.
  if (!annee_scolaire) return Number(pupil.retire) ? restorePupil(api, at, student_id) : undefined;
  const mark = {
    ...{ student_id, classroom_id, school_id, annee_scolaire, niveau: 'CM2' },
    type_evaluation: `Composition ${1 + dice.below(2)}`,
    discipline: dice.pick(subjects)!,
  };
  // The weights add up to 103, so a mark comes about one time in three. Draws 0 to 3 give
  // `school`, 4 to 9 `class`, and 10 alone `year`.
  const kinds = {
    school: 4,
    class: 6,
    year: 1,
    pupil: 25,
    blank: 2,
    trash: 8,
    mark: 35,
    total: 2,
    erase: 8,
    comment: 12,
  };
  switch (dice.weighted(kinds)) {
    case 'school':
      return onPhone((open) => changeSchoolLocally(open, school.school_id!, { localite: values.text() }));
    case 'class':
      return updateClass(api, place, { nom: values.text() });
    case 'year':
      return updateClass(api, place, { annee_scolaire: values.year() });
    case 'pupil': {
      // Drawn once, outside the repeated change, so that second thoughts overwrite the same field
      // with a new text.
      const field = dice.pick(pupilFields)!;
      return moreThanOnce(dice, () => updatePupil(api, at, student_id, { [field]: values.text() }));
    }
    case 'blank': // the backend refuses it
      return updatePupil(api, at, student_id, { nom: ' ' });
    case 'trash':
      return (Number(pupil.retire) ? restorePupil : archivePupil)(api, at, student_id);
    case 'mark':
      // The one chance in four to return to an earlier mark is drawn anew at every repetition.
      return moreThanOnce(dice, () => changeMark({ app, store }, mark, values, dice.below(4) === 0 ? edits : []));
    case 'total':
      return correctTotal({ app, store }, mark, values);
    case 'erase':
      return eraseMark(api, { ...mark, seen: (await shownMark(store, mark))?.note_obtenue });
    case 'comment': {
      const shown = 'SELECT texte FROM appreciations WHERE student_id = ? AND annee_scolaire = ?';
      const [row] = await store.db.query<{ texte: string }>(shown, [student_id, annee_scolaire]);
      return saveComment(api, { ...mark, texte: values.text(), seenText: row?.texte });
    }
  }
}

/** The teacher has second thoughts about one change in three. */
async function moreThanOnce(dice: Dice, change: () => Promise<unknown>): Promise<void> {
  // Each change is awaited before the next, so that a repeated mark finds the previous one on the
  // phone and passes it as `seen`.
  do await change();
  while (dice.below(3) === 0);
}

/** As the screens know it: that of the class. Nothing where the phone does not have the class. */
export async function yearOf(store: MainStore, classId: string): Promise<string | undefined> {
  const [row] = await store.db.query<{ year: string }>(
    "SELECT donnees ->> 'annee_scolaire' AS year FROM classes WHERE classroom_id = ?",
    [classId],
  );
  return row?.year;
}

type Phone = Pick<TrialPhone, 'app' | 'store'>;
type Place = Omit<EnteredMark, 'note_obtenue' | 'bareme' | 'seen'>;

/** Out of the `earlier` edits it may be put back to what it was. */
async function changeMark(
  { app, store }: Phone,
  place: Place,
  values: Values,
  earlier: readonly Edit[] = [],
): Promise<void> {
  const { classroom_id, annee_scolaire, type_evaluation, discipline } = place;
  const shown = await shownMark(store, place);
  const key = withoutYear(keyOfMark(place));
  // The latest differing mark is taken: after A and then B, with B shown, A is typed again. Keys
  // are compared without their year, as the recorded edits hold them.
  const before = earlier.findLast(
    ({ cle, type, donnees }) =>
      cle === key && type === 'enregistrer_note' && donnees['note_obtenue'] !== shown?.note_obtenue,
  );
  const note_obtenue = Number(before?.donnees['note_obtenue'] ?? values.mark());
  const ofClass = await readEvaluationTotals(store.db, classroom_id, annee_scolaire, type_evaluation);
  const { totals, apart } = ofClass!;
  // A mark already shown keeps its own total; only a first mark takes that of the class, looked up
  // in `totals` before `apart`.
  const bareme = shown?.bareme ?? totals[discipline] ?? apart[discipline]!;
  await saveMark(app.api, { ...place, note_obtenue, bareme, seen: shown?.note_obtenue });
}

/** The papers were marked out of something else all along. */
async function correctTotal({ app, store }: Phone, place: Place, values: Values): Promise<void> {
  const shown = await shownMark(store, place);
  if (!shown) return;
  const bareme = values.total();
  const compositions = Object.fromEntries(subjects.map((subject) => [subject, bareme]));
  const at = { schoolId: place.school_id, classId: place.classroom_id };
  await updateClass(app.api, at, { baremes_personnalises: { compositions, base_moyenne: null } });
  // The mark equals its `seen`, and only the total differs: that is how `isCorrectedTotal`
  // recognises this edit.
  await saveMark(app.api, { ...place, note_obtenue: shown.note_obtenue, bareme, seen: shown.note_obtenue });
}

/** One phone changes a record while another, which does not know of it, is busy with it too. */
export async function editApart(one: TrialPhone, other: TrialPhone, dice: Dice, values: Values): Promise<void> {
  // `IS NOT 1` also keeps pupils without any mark, whose joined columns are null; `= 0` would drop
  // them.
  const both = await Promise.all(
    [one, other].map(({ store }) =>
      store.db.query<Omit<Place, 'niveau' | 'annee_scolaire'>>(
        `SELECT student_id, classroom_id, school_id, type_evaluation, discipline FROM eleves
         LEFT JOIN notes USING (student_id, classroom_id) WHERE eleves.retire = 0 AND notes.retire IS NOT 1 ORDER BY 1, 4, 5`,
      ),
    ),
  );
  // A row counts only if both phones hold it alike, so the two edits really meet on one record.
  const place = dice.pick(both[0]!.filter((row) => both[1]!.some((known) => isDeepStrictEqual(known, row))));
  const annee_scolaire = place && (await yearOf(other.store, place.classroom_id));
  // a screen shows marks of the year in which its own phone has the class
  if (!annee_scolaire || annee_scolaire !== (await yearOf(one.store, place.classroom_id))) return;
  const { student_id } = place;
  const at = { schoolId: place.school_id, classId: place.classroom_id };
  const change = (phone: TrialPhone, field: string) =>
    updatePupil(phone.app.api, at, student_id, { [field]: values.text() });
  const mark = { ...place, niveau: 'CM2', annee_scolaire };
  // Without a discipline there is no mark to correct, and the choice is between the first two
  // cases.
  switch (
    dice.pick(['another field first', 'deleted there', ...(place.discipline ? ['total changed elsewhere'] : [])])
  ) {
    case 'another field first':
      // The other phone's first change touches a different field, and only its second meets the
      // `contacts` already changed here.
      await change(one, 'contacts');
      await change(other, 'nom');
      return change(other, 'contacts');
    case 'deleted there':
      await archivePupil(one.app.api, at, student_id);
      await change(other, 'nom');
      return change(other, 'contacts');
    case 'total changed elsewhere':
      // The second phone still knows the old total when it types its mark. Where the drawn mark is
      // of another year than the class, nothing is shown: no total is corrected, and the second
      // phone types a first mark.
      await correctTotal(one, mark, values);
      return changeMark(other, mark, values);
  }
}

async function shownMark(
  store: MainStore,
  { student_id, annee_scolaire, type_evaluation, discipline }: MarkKey,
): Promise<{ note_obtenue: number; bareme: number } | undefined> {
  const [row] = await store.db.query<{ note_obtenue: number; bareme: number }>(
    `SELECT donnees ->> 'note_obtenue' AS note_obtenue, donnees ->> 'bareme' AS bareme FROM notes
     WHERE student_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND discipline = ? AND retire = 0`,
    [student_id, annee_scolaire, type_evaluation, discipline],
  );
  return row;
}

async function anyRow(
  store: MainStore,
  dice: Dice,
  table: string,
  columns: string,
): Promise<Record<string, string | undefined> | undefined> {
  // The order is fixed by the first column, the id, so that the same draw finds the same row.
  // Withdrawn pupils stay in the list because `randomEdit` may restore them; an empty table gives
  // undefined.
  return dice.pick(
    await store.db.query<Record<string, string>>(
      `SELECT ${columns} FROM ${table} WHERE ${table === 'eleves' ? '1' : 'retire = 0'} ORDER BY 1`,
    ),
  );
}
