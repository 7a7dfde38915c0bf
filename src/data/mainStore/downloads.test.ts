/*
 * Runs the functions that save downloads against a store opened by `openStore`, and mixes them
 * with edits made on the phone. A download takes its mark from `store.beginDownload()` before the
 * answer is saved and hands it over with the answer, so the tests can let edits or other downloads
 * fall in between. Results are read back through the reading functions, or by SQL where withdrawn
 * rows and versions matter. Some tests empty the `operations` table by hand to stand for changes
 * that were sent and confirmed.
 */
import { expect, test } from 'vitest';
import { openStore } from '../../../testing/openStore';
import { UnreadableAnswerError } from '../../core/errors';
import type { JsonMap } from '../json';
import { saveClassMarks, saveSchoolList, saveSchoolSnapshot, storeTrashedPupils } from './downloads';
import { abandonRefused } from './decisions';
import type { MainStore } from './mainStore';
import { eraseMarkLocally, saveMarkLocally } from './markEdits';
import { changePupilLocally, createPupilLocally, setPupilActiveLocally } from './pupilEdits';
import {
  listTrashedPupilsLocal,
  readClassMarks,
  readSchoolList,
  readStoreSnapshot,
  readStoredClassMarks,
} from './reading';
import { changeClassLocally, changeSchoolLocally } from './schoolEdits';
import { applySyncResults } from './syncResults';

const year = '2026-2027';
/**
 * The name falls back to the id, so an expected list shows 'P2' for an untouched pupil and another
 * word only where a test gave one.
 */
const pupil = (student_id: string, nom = student_id) => ({ student_id, nom, prenoms: 'A', active: true });

/** The backend's answer for one school of two classes, at one version. */
const snapshot = (version: number, classes: Record<string, JsonMap[]>, school = 'S1'): JsonMap => ({
  school_id: school,
  nom: 'EPP',
  classes: Object.entries(classes).map(([classroom_id, eleves]) => ({ classroom_id, niveau: 'CM2', eleves })),
  _versions: {
    ecole: version,
    classes: Object.fromEntries(Object.keys(classes).map((id) => [id, version])),
    eleves: Object.fromEntries(
      Object.values(classes).flatMap((list) => list.map((one) => [one['student_id'], version])),
    ),
  },
  _snapshot_complet: true,
});
/**
 * One row for each class, its id first and then the names in the order read: C1 with P1 and P2
 * gives ['C1', 'P1', 'P2']. Undefined where the school cannot be read.
 */
const pupilsOf = async (store: MainStore) =>
  (await readStoreSnapshot(store, 'S1'))?.classes.map(({ classroom_id, eleves }) => [
    classroom_id,
    ...eleves.map((one) => one.nom),
  ]);

/**
 * The common start: S1 has both classes at version 5, so a later answer counts as newer from 6 on.
 * S2 comes from the list alone and has no snapshot; its `code_ecole` is what the test of the list
 * expects to survive.
 */
async function filled() {
  const { store } = await openStore();
  await saveSchoolList(store, [{ school_id: 'S1' }, { school_id: 'S2', code_ecole: '12' }], store.beginDownload());
  const classes = { C1: [pupil('P1'), pupil('P2')], C2: [pupil('P3')] };
  await saveSchoolSnapshot(store, snapshot(5, classes), store.beginDownload());
  return store;
}

test('a download leaves alone what the phone has changed, and withdraws only what a complete one leaves out', async () => {
  const store = await filled();
  await changePupilLocally(store, 'S1', 'C1', 'P1', { nom: 'Changé' });
  await createPupilLocally(store, 'S1', 'C1', { nom: 'Nouveau', prenoms: 'B' });
  // Without `_snapshot_complet`, what is missing proves nothing: P2, C2 and P3 are left out of
  // this answer and still have to stay.
  const partial = { ...snapshot(6, { C1: [pupil('P1', 'Serveur')] }), _snapshot_complet: undefined };
  await saveSchoolSnapshot(store, partial, store.beginDownload());
  expect(await pupilsOf(store)).toEqual([
    ['C1', 'Changé', 'P2', 'Nouveau'],
    ['C2', 'P3'],
  ]);
  // P2 is kept because changes of its class wait; C2 and P3 go
  await saveSchoolSnapshot(store, snapshot(6, { C1: [pupil('P1', 'Serveur')] }), store.beginDownload());
  expect(await pupilsOf(store)).toEqual([['C1', 'Changé', 'P2', 'Nouveau']]);
  // Withdrawing sets `retire` and keeps the row, so reading through the snapshot alone would not
  // tell it from a deletion.
  expect(await store.db.query("SELECT student_id, retire FROM eleves WHERE student_id = 'P3'")).toEqual([
    { student_id: 'P3', retire: 1 },
  ]);

  // With no change waiting and the rows marked as in step, nothing protects the phone's values any
  // more: P1 takes the backend's name, and P2 and the new pupil go.
  await store.db.batch([['DELETE FROM operations'], ["UPDATE eleves SET etat_local = 'synchronise'"]]);
  await saveSchoolSnapshot(store, snapshot(7, { C1: [pupil('P1', 'Serveur')] }), store.beginDownload());
  expect(await pupilsOf(store)).toEqual([['C1', 'Serveur']]);
});

test('an answer that was on its way while a change was sent does not bring the old value back', async () => {
  const store = await filled();
  // Taken before the two edits, though the answer is saved after them: this order is what the test
  // depends on.
  const begun = store.beginDownload();
  // a pupil renamed and another created are sent and confirmed before the answer arrives
  const born = await createPupilLocally(store, 'S1', 'C2', { nom: 'Nouveau', prenoms: 'B' });
  await changePupilLocally(store, 'S1', 'C1', 'P1', { nom: 'Changé' });
  await store.db.batch([['DELETE FROM operations'], ["UPDATE eleves SET etat_local = 'synchronise'"]]);
  // The queue is empty and the rows look in step by now, so they no longer show that they were
  // changed after `begun`. Settling their keys tells the store; otherwise the complete old answer
  // could rename P1 back and withdraw the new pupil, whom it doesn't know.
  for (const id of [born, 'P1']) store.noteSettled(`eleve:${id}`);
  const old = snapshot(5, { C1: [pupil('P1'), pupil('P2')], C2: [pupil('P3')] });
  await saveSchoolSnapshot(store, old, begun);
  expect(await pupilsOf(store)).toEqual([
    ['C1', 'Changé', 'P2'],
    ['C2', 'P3', 'Nouveau'],
  ]);

  // two downloads that overtake each other: the later question holds, whatever the order of the answers
  const [first, second] = [store.beginDownload(), store.beginDownload()];
  await saveSchoolSnapshot(store, snapshot(8, { C1: [pupil('P1', 'Huit')] }), second);
  // The earlier question is answered last. It differs from the stored state in two ways, the name
  // 'Sept' and a class C2 that the later answer had left out, and neither may come back.
  await saveSchoolSnapshot(store, snapshot(7, { C1: [pupil('P1', 'Sept')], C2: [] }), first);
  expect(await pupilsOf(store)).toEqual([['C1', 'Huit']]);
  // and no row goes back to an older version
  await saveSchoolSnapshot(store, snapshot(7, { C1: [pupil('P1', 'Sept')] }), store.beginDownload());
  // This download is the latest one begun, so only the version speaks against it: 7 is below the
  // stored 8.
  expect(await pupilsOf(store)).toEqual([['C1', 'Huit']]);
});

test('a damaged answer stores nothing and counts as a network failure', async () => {
  const store = await filled();
  const before = await pupilsOf(store);
  // Sound in itself and newer than the stored version 5, so each variant below is refused for the
  // one thing spoiled in it, not for its age.
  const whole = snapshot(9, { C1: [pupil('P9')] });
  const wrong: JsonMap[] = [
    { ...whole, school_id: undefined },
    { ...whole, classes: undefined },
    { ...whole, classes: [{ classroom_id: 'C1' }] },
    { ...whole, classes: [{ classroom_id: 7, eleves: [] }] },
    { ...whole, classes: [{ classroom_id: 'C1', eleves: [{ student_id: 7 }] }] },
  ];
  for (const answer of wrong)
    await expect(saveSchoolSnapshot(store, answer, store.beginDownload())).rejects.toThrow(UnreadableAnswerError);
  await expect(saveClassMarks(store, 'C1', year, { notes: null }, store.beginDownload())).rejects.toThrow(
    UnreadableAnswerError,
  );
  // Nothing was written before the fault was found: P9 is absent, and P1 to P3 are still in their
  // classes.
  expect(await pupilsOf(store)).toEqual(before);
});

test('what should be a text and is none is never stored: a screen would fail on it at every start', async () => {
  const { store } = await openStore();
  // Numbers turn into their text, 5 into '5', while an array has no sensible text and becomes
  // null. `ordre` is meant to be a number and stays 2.
  const odd = { ...pupil('P1'), nom: 5, matricule: 1234, contacts: ['07'], ordre: 2 };
  await saveSchoolList(store, [{ school_id: 'S1', nom: {}, annee_scolaire: 2026 }], store.beginDownload());
  expect(await readSchoolList(store)).toMatchObject([{ nom: null, annee_scolaire: '2026' }]);
  await saveSchoolSnapshot(store, { ...snapshot(1, { C1: [odd] }), nom: 12 }, store.beginDownload());
  expect(await readStoreSnapshot(store, 'S1')).toMatchObject({
    nom: '12',
    classes: [{ eleves: [{ nom: '5', matricule: '1234', contacts: null, ordre: 2 }] }],
  });
});

test('the list of schools keeps what only the phone knows, and withdraws what is gone unless a change waits', async () => {
  const store = await filled();
  // The entry without `school_id` is passed over and does not spoil the list. S1 is missing and
  // goes; S2 keeps code '12', which this answer does not mention.
  await saveSchoolList(store, [{ school_id: 'S2', nom: 'Deux', classes: [] }, { nom: 'sans' }], store.beginDownload());
  expect(await readSchoolList(store)).toEqual([{ school_id: 'S2', code_ecole: '12', nom: 'Deux' }]);
  await saveSchoolList(store, [{ school_id: 'S1' }, { school_id: 'S2' }], store.beginDownload());
  // The waiting change is in a class, not in the school itself, and that is enough to keep S1 when
  // the next list leaves it out.
  await changeClassLocally(store, 'S1', 'C1', { nom: 'A' });
  await changeSchoolLocally(store, 'S2', { nom: 'Changé' });
  await saveSchoolList(store, [{ school_id: 'S2', nom: 'Liste', active: false }], store.beginDownload());
  // S1 still has the name from its snapshot, since the list that brought it back gave none. For S2
  // the unsent name wins over 'Liste', and `active: false` does not remove it.
  expect((await readSchoolList(store)).map((school) => school.nom)).toEqual(['EPP', 'Changé']);
});

test('marks: unsent ones stay, the others follow the answer, and an erased one keeps its version', async () => {
  const store = await filled();
  // One subject for each fate: the first is edited here, the second erased here, the third dropped
  // by the backend.
  const subjects = ['Dictee', 'Mathematiques', 'Eveil au milieu'] as const;
  const note = (discipline: string, note_obtenue: number, annee_scolaire = year) => ({
    student_id: 'P1',
    annee_scolaire,
    type_evaluation: 'Composition 1',
    discipline,
    note_obtenue,
    bareme: 20,
  });
  // The keys join pupil, year, evaluation and subject with bars; an appreciation has only pupil
  // and year.
  const versions = {
    notes: Object.fromEntries(subjects.map((subject) => [`P1|${year}|Composition 1|${subject}`, 3])),
    appreciations: { [`P1|${year}`]: 2 },
  };
  const comment = { student_id: 'P1', annee_scolaire: year, texte: 'Bien' };
  const save = (notes: JsonMap[], appreciations: JsonMap[] = [], given: JsonMap = versions) =>
    saveClassMarks(store, 'C1', year, { notes, appreciations, versions: given }, store.beginDownload());
  const marks = async () => (await readStoredClassMarks(store, 'C1', year))?.[0];
  // The fourth mark belongs to another year than the one asked for. It is not stored: the query
  // further down, which does not filter by year, finds three rows.
  await save([...subjects.map((subject) => note(subject, 10)), note('Dictee', 1, '2025-2026')], [comment]);
  expect((await marks())?.notes).toHaveLength(3);
  expect((await marks())?.appreciations).toEqual([comment]);

  const place = { school_id: 'S1', classroom_id: 'C1', student_id: 'P1', annee_scolaire: year };
  const edited = { ...place, type_evaluation: 'Composition 1', niveau: 'CM2' };
  await saveMarkLocally(store, { ...edited, discipline: 'Dictee', note_obtenue: 15, bareme: 20 });
  await eraseMarkLocally(store, { ...edited, discipline: 'Mathematiques' });
  // A version without a mark beside it: the backend knows this place, now at 4, and holds nothing
  // there.
  const gone = { notes: { [`P1|${year}|Composition 1|Eveil au milieu`]: 4 } };
  // The answer omits Dictee and still has Mathematiques at 11. Both places have unsent changes, so
  // 15 stays and the erased mark stays away.
  await save([note('Mathematiques', 11)], [], gone);
  expect((await marks())?.notes.map((mark) => [mark.discipline, mark.note_obtenue])).toEqual([['Dictee', 15]]);
  expect((await marks())?.appreciations).toEqual([]);
  expect(await store.db.query('SELECT discipline, version_serveur, retire FROM notes ORDER BY discipline')).toEqual([
    { discipline: 'Dictee', version_serveur: '3', retire: 0 },
    { discipline: 'Eveil au milieu', version_serveur: '4', retire: 1 },
    { discipline: 'Mathematiques', version_serveur: '3', retire: 1 },
  ]);

  // a refused mark that was given up has the backend's version, yet not its value
  const [refused] = await store.db.query<{ op_id: string }>("SELECT op_id FROM operations WHERE cle LIKE '%Dictee'");
  await applySyncResults(store, [{ op_id: refused!.op_id, statut: 'REFUSEE' }]);
  await abandonRefused(store, refused!.op_id);
  // The answer repeats version 3, which the row already has, so an equal version alone must not be
  // a reason to skip the row.
  await save([note('Dictee', 10)]);
  expect((await marks())?.notes.map((mark) => mark.note_obtenue)).toEqual([10]);
});

test('a mark whose row is damaged is mended by the next download', async () => {
  const store = await filled();
  const mark = { student_id: 'P1', annee_scolaire: year, type_evaluation: 'Composition 1', discipline: 'Dictee' };
  const notes = [{ ...mark, note_obtenue: 12, bareme: 20 }];
  const answer = { notes, versions: { notes: { [`P1|${year}|Composition 1|Dictee`]: 3 } } };
  const download = () => saveClassMarks(store, 'C1', year, answer, store.beginDownload());
  await download();
  // JSON cut off in the middle. The second download brings the same version 3, and must replace
  // the row all the same.
  await store.db.execute(`UPDATE notes SET donnees = '{"note_obt'`);
  await download();
  expect((await readClassMarks(store, 'C1', 'S1', year)).notes).toMatchObject([{ note_obtenue: 12 }]);
});

test('while thousands of marks arrive, the teacher goes on: what is typed between two parts stays', async () => {
  const store = await filled();
  const place = { annee_scolaire: year, type_evaluation: 'Composition 1', discipline: 'Dictee' };
  const pupils = Array.from({ length: 1500 }, (_, index) => `P${index}`);
  const answer = {
    notes: pupils.map((student_id) => ({ student_id, ...place, note_obtenue: 12, bareme: 20 })),
    versions: { notes: Object.fromEntries(pupils.map((id) => [`${id}|${year}|Composition 1|Dictee`, 3])) },
  };
  const download = () => saveClassMarks(store, 'C1', year, answer, store.beginDownload());
  const type = async (student_id: string, note_obtenue: number) => {
    const entered = { ...place, school_id: 'S1', classroom_id: 'C1', student_id, niveau: 'CM2' };
    await saveMarkLocally(store, { ...entered, note_obtenue, bareme: 20 });
    // Gives back every waiting operation. At the first call the queue was empty before, so the
    // first one is that of P2.
    return store.db.query<{ op_id: string }>("SELECT op_id FROM operations WHERE etat = 'en_attente'");
  };
  const marks = async () =>
    Object.fromEntries(
      (await readStoredClassMarks(store, 'C1', year))![0].notes.map((mark) => [mark.student_id, mark.note_obtenue]),
    );
  const { db } = store;
  const transaction = db.transaction.bind(db);
  let parts = 0;
  // Steps in after a transaction has ended, which is the moment when an edit can slip between two
  // parts. Only those with `givesWay` are counted, and the edits run once, after the second.
  db.transaction = async (body, options) => {
    const result = await transaction(body, options);
    if (!options?.givesWay || ++parts !== 2) return result;
    const [operation] = await type('P2', 7);
    // Refused and given up before the last part has come: the backend's value is due again.
    await applySyncResults(store, [{ op_id: operation!.op_id, statut: 'REFUSEE' }]);
    await abandonRefused(store, operation!.op_id);
    await type('P1', 8);
    return result;
  };
  await download();
  // Giving up a change can delete the `notes:C1|` entries from `synchronisations`, so the date has
  // to be there once the last part is stored.
  expect(await store.lastSyncOf(`notes:C1|${year}`)).toBeDefined();
  const stored = await marks();
  expect(Object.keys(stored)).toHaveLength(1500);
  // P1 keeps the 8 that still waits, P2 is back at the backend's 12 after its 7 was given up, and
  // P1499 shows that the end of the answer arrived.
  expect([stored['P1'], stored['P2'], stored['P1499']]).toEqual([8, 12, 12]);
});

test('the trash shows pupils put away here and those of the backend, never one taken back since', async () => {
  const store = await filled();
  const trashed = (id: string) => ({ ...pupil(id), active: false, classroom_id: 'C1', school_id: 'S1', _version: 6 });
  await storeTrashedPupils(store, [trashed('P1'), trashed('P2')], store.beginDownload());
  await setPupilActiveLocally(store, 'S1', 'C1', 'P2', true);
  await setPupilActiveLocally(store, 'S1', 'C2', 'P3', false);
  // P2 is still in the backend's trash, but its return waits to be sent, so it stays out. The
  // entry with a number as id is skipped without an error.
  await storeTrashedPupils(store, [trashed('P1'), trashed('P2'), { student_id: 4 }], store.beginDownload());
  expect((await listTrashedPupilsLocal(store)).map((one) => [one.student_id, one.classroom_id, one.nom_ecole])).toEqual(
    [
      ['P1', 'C1', 'EPP'],
      ['P3', 'C2', 'EPP'],
    ],
  );
  // P3 was put away in C2, and a pupil whose class is withdrawn is not listed, which leaves P1.
  await store.db.execute("UPDATE classes SET retire = 1 WHERE classroom_id = 'C2'");
  expect(await listTrashedPupilsLocal(store)).toHaveLength(1);
});
