import { eraseMark, saveComment, saveMark } from '../../src/data/client/markEdits';
import { addPupil, archivePupil, restorePupil, updatePupil } from '../../src/data/client/pupilEdits';
import { updateClass } from '../../src/data/client/schoolEdits';
import { changeSchoolLocally, createClassLocally, createSchoolLocally } from '../../src/data/mainStore/schoolEdits';
import type { MarkKey } from '../../src/data/records';
import type { MainStore } from '../../src/data/mainStore/mainStore';
import type { Dice } from './dice';
import type { TrialPhone } from './trialPhone';

export const year = '2026-2027';
const years = (after: number) => `${2027 + after}-${2028 + after}`;
const pupilFields = ['nom', 'matricule', 'contacts', 'conduite'] as const;
const subjects = ['Dictee', 'Mathematiques'] as const;
const totals = { Dictee: 20, Mathematiques: 50 };

/** Values that come only once, so that each can be followed to the backend. */
export class Values {
  #last = 0;
  text = (): string => `T${++this.#last}`;
  mark = (): number => ++this.#last / 100_000;
  #years = 0;
  year = (): string => years(this.#years++ % 60);
}

/** Something that the teacher does on one phone; nothing where the phone holds nothing to do it to. */
export async function randomEdit({ app, store }: TrialPhone, dice: Dice, values: Values): Promise<unknown> {
  const { api } = app;
  const pupil = await anyRow(store, dice, 'eleves', 'student_id, classroom_id, school_id, retire');
  const schoolClass = await anyRow(store, dice, 'classes', 'classroom_id, school_id');
  const school = await anyRow(store, dice, 'ecoles', 'school_id');
  const onPhone = <T>(work: (open: MainStore) => Promise<T>) =>
    api.writeLocalFirst(() => Promise.reject(new Error('no store')), work);

  if (!school || dice.below(40) === 0)
    return onPhone((open) => createSchoolLocally(open, { nom: values.text(), annee_scolaire: year }));
  if (!schoolClass || dice.below(25) === 0)
    return onPhone((open) =>
      createClassLocally(open, school.school_id!, { nom: values.text(), niveau: 'CM2', annee_scolaire: year }),
    );
  const place = { schoolId: schoolClass.school_id!, classId: schoolClass.classroom_id! };
  if (!pupil || dice.below(8) === 0) return addPupil(api, place, { nom: values.text(), prenoms: 'Awa' });

  const { student_id = '', classroom_id = '', school_id = '' } = pupil;
  const at = { schoolId: school_id, classId: classroom_id };
  const annee_scolaire = await yearOf(store, classroom_id);
  // Of a class that has never come to this phone, the trash alone shows pupils: no screen leads to their marks.
  if (!annee_scolaire) return Number(pupil.retire) ? restorePupil(api, at, student_id) : undefined;
  const mark = {
    ...{ student_id, classroom_id, school_id, annee_scolaire, niveau: 'CM2' },
    type_evaluation: `Composition ${1 + dice.below(2)}`,
    discipline: dice.pick(subjects)!,
  };
  switch (
    dice.weighted({ school: 4, class: 6, year: 1, pupil: 25, blank: 2, trash: 8, mark: 35, erase: 8, comment: 12 })
  ) {
    case 'school':
      return onPhone((open) => changeSchoolLocally(open, school.school_id!, { localite: values.text() }));
    case 'class':
      return updateClass(api, place, { nom: values.text() });
    case 'year':
      return updateClass(api, place, { annee_scolaire: values.year() });
    case 'pupil': {
      const field = dice.pick(pupilFields)!;
      return moreThanOnce(dice, () => updatePupil(api, at, student_id, { [field]: values.text() }));
    }
    case 'blank': // the backend refuses it
      return updatePupil(api, at, student_id, { nom: ' ' });
    case 'trash':
      return (Number(pupil.retire) ? restorePupil : archivePupil)(api, at, student_id);
    case 'mark':
      return moreThanOnce(dice, async () =>
        saveMark(api, {
          ...mark,
          note_obtenue: values.mark(),
          bareme: totals[mark.discipline],
          seen: await shownMark(store, mark),
        }),
      );
    case 'erase':
      return eraseMark(api, { ...mark, seen: await shownMark(store, mark) });
    case 'comment':
      return saveComment(api, { ...mark, texte: values.text() });
  }
}

/** The teacher has second thoughts about one change in three. */
async function moreThanOnce(dice: Dice, change: () => Promise<unknown>): Promise<void> {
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

async function shownMark(store: MainStore, place: MarkKey): Promise<number | undefined> {
  const { student_id, annee_scolaire, type_evaluation, discipline } = place;
  const [row] = await store.db.query<{ mark: number }>(
    `SELECT donnees ->> 'note_obtenue' AS mark FROM notes
     WHERE student_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND discipline = ? AND retire = 0`,
    [student_id, annee_scolaire, type_evaluation, discipline],
  );
  return row?.mark;
}

async function anyRow(
  store: MainStore,
  dice: Dice,
  table: string,
  columns: string,
): Promise<Record<string, string | undefined> | undefined> {
  return dice.pick(
    await store.db.query<Record<string, string>>(
      `SELECT ${columns} FROM ${table} WHERE ${table === 'eleves' ? '1' : 'retire = 0'} ORDER BY 1`,
    ),
  );
}
