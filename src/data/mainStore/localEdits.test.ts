/*
 * Runs the local edits against an opened store and checks both of their traces, the stored row and
 * the queued operation. Most tests start from `confirmedClass`, whose queue is empty, so that what
 * they find there comes from their own edits. The others cover refused edits, kept answers that
 * become stale, and a school that was never sent.
 */
import { expect, test } from 'vitest';
import { openStore } from '../../../testing/openStore';
import { storeCachedAnswer, isCalculationInvalid } from './keptAnswers';
import { eraseMarkLocally, saveCommentLocally, saveMarkLocally, type EnteredMark } from './markEdits';
import { changePupilLocally, createPupilLocally, setPupilActiveLocally } from './pupilEdits';
import { describeOperation, hasPendingCreation, type Operation } from './queue';
import { readClassMarks, readStoredClassMarks, readStoreSnapshot } from './reading';
import { changeSchoolLocally, createClassLocally, createSchoolLocally } from './schoolEdits';

const year = '2026-2027';

/** A school, a CM2 class and a pupil made on the phone, and confirmed by the backend with version 4. */
async function confirmedClass() {
  const opened = await openStore();
  const { store } = opened;
  const schoolId = await createSchoolLocally(store, { nom: 'EPP Bouaké', annee_scolaire: year });
  const classId = await createClassLocally(store, schoolId, { nom: 'CM2 A', niveau: 'CM2', annee_scolaire: year });
  const pupilId = await createPupilLocally(store, schoolId, classId, { nom: 'Koné', prenoms: 'Awa', sexe: 'F' });
  // Plays the backend's part directly in the tables. The creations have to leave the queue, else
  // the first edit of a record would follow its creation, as happens below with the pupil who is
  // born in the test.
  await store.db.batch([
    ['DELETE FROM operations'],
    ...['ecoles', 'classes', 'eleves'].map((table): [string] => [
      `UPDATE ${table} SET etat_local = 'synchronise', version_serveur = '4'`,
    ]),
  ]);
  // Accepted as it stands. The refusals below change one member of it at a time, so that the
  // message can be put down to that member.
  const mark: EnteredMark = {
    school_id: schoolId,
    classroom_id: classId,
    student_id: pupilId,
    annee_scolaire: year,
    niveau: 'CM2',
    type_evaluation: 'Composition 1',
    discipline: 'Dictee',
    note_obtenue: 12.5,
    bareme: 20,
  };
  const queue = () => store.db.query<Operation & Record<string, never>>('SELECT * FROM operations ORDER BY ordre');
  return { ...opened, schoolId, classId, pupilId, mark, queue };
}

test('operations of one record form a chain whose first one alone names the version of the backend', async () => {
  const { store, schoolId, classId, pupilId, mark, queue } = await confirmedClass();
  // Edits of the pupil and of the mark alternate on purpose: the third operation must name the
  // first as its predecessor, not the second, which concerns another record.
  await changePupilLocally(store, schoolId, classId, pupilId, { contacts: '07 01 02 03 04' });
  await saveMarkLocally(store, mark);
  await setPupilActiveLocally(store, schoolId, classId, pupilId, false);
  await eraseMarkLocally(store, mark);
  await saveCommentLocally(store, { ...mark, texte: 'Bon travail' });
  const born = await createPupilLocally(store, schoolId, classId, { nom: 'Yao', prenoms: 'Serge' });
  await changePupilLocally(store, schoolId, classId, born, { sexe: 'M' });

  const operations = await queue();
  const idOf = (index: number) => operations[index]!.op_id;
  // The confirmed pupil gives 4, and a mark or appreciation that the backend does not have yet
  // gives 0. Later operations on the same record name no version but the operation before them; a
  // creation names neither.
  expect(operations.map(({ type, version_attendue, apres_op }) => [type, version_attendue, apres_op])).toEqual([
    ['modifier_eleve', 4, null],
    ['enregistrer_note', 0, null],
    ['archiver_eleve', null, idOf(0)],
    ['effacer_note', null, idOf(1)],
    ['enregistrer_appreciation', 0, null],
    ['creer_eleve', null, null],
    ['modifier_eleve', null, idOf(5)],
  ]);
  expect(new Set(operations.map((operation) => operation.op_id)).size).toBe(7);
  expect(await Promise.all(operations.map((operation) => describeOperation(store, operation)))).toEqual([
    'Fiche de Koné Awa',
    'Note de Dictée (Composition 1) — Koné Awa',
    'Suppression de Koné Awa',
    'Note effacée : Dictée (Composition 1) — Koné Awa',
    'Appréciation — Koné Awa',
    'Nouvel élève Yao Serge',
    'Fiche de Yao Serge',
  ]);
  // With its payload cut off, the operation still names pupil and mark, so the description does
  // not depend on the payload alone.
  expect(await describeOperation(store, { ...operations[1]!, donnees: '{"student' })).toBe(
    'Note de Dictée (Composition 1) — Koné Awa',
  );
  // A readable payload without a pupil falls back to the plain word, and the subject's initial
  // vowel calls for "d'".
  const reading = JSON.stringify({ discipline: 'Exploitation de texte', type_evaluation: 'Composition 1' });
  expect(await describeOperation(store, { ...operations[1]!, donnees: reading })).toBe(
    "Note d'Exploitation de texte (Composition 1) — élève",
  );
  // The second pupil gets rank 1 although the first was withdrawn before: withdrawn siblings count
  // too, so no rank is given twice.
  const states = await store.db.query('SELECT student_id, etat_local, rang, retire FROM eleves ORDER BY rang');
  expect(states).toEqual([
    { student_id: pupilId, etat_local: 'modifie', rang: 0, retire: 1 },
    { student_id: born, etat_local: 'nouveau', rang: 1, retire: 0 },
  ]);
  expect(await hasPendingCreation(store, { pupilId: born })).toBe(true);
  // An edit and a withdrawal of this pupil are waiting, but no creation, and only a creation
  // counts here.
  expect(await hasPendingCreation(store, { schoolId, classId, pupilId })).toBe(false);
});

test('a mark keeps its first receipt, its version and what else its record holds', async () => {
  const { store, schoolId, classId, mark, clock } = await confirmedClass();
  const received = '2026-10-01T08:00:00.000Z';
  // A synchronised mark of 3 at version 7, with an author that the phone's own form does not
  // supply.
  await store.db.execute("INSERT INTO notes VALUES (?, ?, 'Composition 1', 'Dictee', ?, ?, 0, ?, '7', 'synchronise')", [
    mark.student_id,
    year,
    classId,
    '{"auteur":"M. Yao","note_obtenue":3}',
    received,
  ]);
  // Moves the time on, so that a save which stamped the row anew would show in `recu_le`.
  await clock.advance(60_000);
  await saveMarkLocally(store, mark);
  const row = 'SELECT retire, recu_le, version_serveur, etat_local FROM notes';
  const kept = { recu_le: received, version_serveur: '7', etat_local: 'modifie' };
  expect(await store.db.query(row)).toEqual([{ retire: 0, ...kept }]);
  // The author survives while the 3 becomes 12.5: the entered mark is laid over the stored record
  // and does not replace it.
  const [stored] = (await readStoredClassMarks(store, classId, year)) ?? [];
  expect(stored?.notes).toMatchObject([{ auteur: 'M. Yao', note_obtenue: 12.5, statut: 'SAISIE' }]);
  expect((await readClassMarks(store, classId, schoolId, year)).en_attente).toBe(true);
  // Erasing keeps the row and its version, and only `retire` changes.
  await eraseMarkLocally(store, mark);
  expect(await store.db.query(row)).toEqual([{ retire: 1, ...kept }]);
});

test('an edit that cannot be accepted leaves neither row nor operation', async () => {
  const { store, schoolId, classId, pupilId, mark, queue } = await confirmedClass();
  const before = await store.db.query('SELECT * FROM eleves');
  // The edits all start while this array is built and are awaited one after another below. The
  // table is compared after the last one, so a trace left by any of them would show.
  const refused: [Promise<unknown>, string][] = [
    [createPupilLocally(store, schoolId, classId, { nom: ' ', prenoms: 'A' }), 'Le nom est obligatoire'],
    [createPupilLocally(store, schoolId, classId, { nom: 'A' }), 'Les prénoms sont obligatoire'],
    [createPupilLocally(store, schoolId, 'X', { nom: 'A', prenoms: 'B' }), 'Classe introuvable sur ce téléphone'],
    [changePupilLocally(store, schoolId, classId, 'X', { nom: 'A' }), 'Élève introuvable sur ce téléphone'],
    [createClassLocally(store, 'X', {}), 'École introuvable sur ce téléphone'],
    [createClassLocally(store, schoolId, { nom: 'A' }), 'Le niveau est obligatoire'],
    [
      saveMarkLocally(store, { ...mark, note_obtenue: 20.5 }),
      "Note invalide : 20.5 hors de l'intervalle [0, 20] pour Dictee",
    ],
    [
      saveMarkLocally(store, { ...mark, note_obtenue: Number.NaN }),
      "Note invalide : NaN hors de l'intervalle [0, 20] pour Dictee",
    ],
    [saveMarkLocally(store, { ...mark, bareme: 30 }), 'Discipline ou barème invalide pour ce niveau'],
    [
      saveMarkLocally(store, { ...mark, type_evaluation: 'Composition 3' }),
      'Discipline ou barème invalide pour ce niveau',
    ],
    [saveMarkLocally(store, { ...mark, niveau: 'gs' }), 'Utilisez le suivi qualitatif de la maternelle.'],
  ];
  for (const [edit, message] of refused) await expect(edit).rejects.toThrow(message);
  // This call succeeds, but neither a null nor an unknown field leaves anything to change, so
  // nothing is queued.
  await changePupilLocally(store, schoolId, classId, pupilId, { nom: null, ...{ inconnu: 'x' } });
  expect(await queue()).toEqual([]);
  expect(await store.db.query('SELECT * FROM eleves')).toEqual(before);

  // a full phone
  const [{ page_count }] = (await store.db.query('PRAGMA page_count')) as [{ page_count: number }];
  // Freezes the database at its present size. The name of 80,000 characters then finds no room,
  // and SQLite answers with code 13, database full; row and queue must both be as before.
  await store.db.execute(`PRAGMA max_page_count = ${page_count}`);
  const long = { nom: 'Koné'.repeat(20_000) };
  await expect(changePupilLocally(store, schoolId, classId, pupilId, long)).rejects.toMatchObject({ code: 13 });
  expect(await queue()).toEqual([]);
  expect(await store.db.query('SELECT * FROM eleves')).toEqual(before);
});

test('results kept for a class are stale as soon as something of the class waits or was sent since', async () => {
  const { store, classId, mark } = await confirmedClass();
  // The other key's class differs only by a final 2, which would expose a comparison by prefix.
  // 'corbeille' has no second field, hence no class, and cannot become stale.
  const [key, other] = [`resultats|${classId}|${year}|Composition 1`, `resultats|${classId}2|${year}`];
  // Stores all three answers anew and tells which are stale. Without an argument, each call begins
  // its own download.
  const keep = async (begun = store.beginDownload()) => {
    for (const each of [key, other, 'corbeille']) await storeCachedAnswer(store, each, {}, begun);
    return Promise.all([key, other, 'corbeille'].map((each) => isCalculationInvalid(store, each)));
  };
  expect(await keep()).toEqual([false, false, false]);
  await saveMarkLocally(store, mark);
  // The kept answer was not stored again here: saving the mark has itself made it stale.
  expect(await isCalculationInvalid(store, key)).toBe(true);
  const begun = store.beginDownload();
  expect(await keep()).toEqual([true, false, false]);
  await store.db.execute('DELETE FROM operations');
  // The queue is empty by now, so only this settlement, later than `begun`, can make the answer
  // stale. A download begun afterwards clears the sign again.
  store.noteSettled(`resultats:${classId}`);
  expect(await keep(begun)).toEqual([true, false, false]);
  expect(await keep()).toEqual([false, false, false]);
});

test('a school renamed before it was ever sent stays new', async () => {
  const { store } = await openStore();
  const id = await createSchoolLocally(store, { nom: 'A', annee_scolaire: year });
  await changeSchoolLocally(store, id, { nom: 'B', localite: null });
  expect(await readStoreSnapshot(store, id)).toMatchObject({ school_id: id, nom: 'B', localite: null, classes: [] });
  // Had the state become 'modifie', the school would pass for one that the backend already knows.
  expect(await store.db.query('SELECT etat_local FROM ecoles')).toEqual([{ etat_local: 'nouveau' }]);
});
