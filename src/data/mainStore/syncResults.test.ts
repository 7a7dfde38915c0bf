/*
 * Checks what the backend's results do to the queue and to the stored rows, and what the teacher's
 * decisions on blocked changes do afterwards. Most tests start from threeChanges, which stores one
 * pupil and queues three operations on her that follow one another. They then pass made-up results
 * to applySyncResults, matched by op_id, and read the queue and the rows back. The rule behind
 * most expectations is that only the first waiting operation of a record names a version, and the
 * others name their predecessor in apres_op.
 */
import { expect, test } from 'vitest';
import { openStore } from '../../../testing/openStore';
import { abandonRefused, keepLocalVersion, keepServerVersion, retryRefused } from './decisions';
import { deletedElsewhere } from './deletedElsewhere';
import { saveSchoolSnapshot } from './downloads';
import { eraseMarkLocally, saveCommentLocally, saveMarkLocally } from './markEdits';
import { changePupilLocally, createPupilLocally, setPupilActiveLocally } from './pupilEdits';
import { selectBlockedOperations, type Operation } from './queue';
import { readStoreSnapshot, readStoredClassMarks } from './reading';
import { changeClassLocally, changeSchoolLocally, createClassLocally } from './schoolEdits';
import { applySyncResults } from './syncResults';

const year = '2026-2027';

/** A pupil at version 4, and three changes of her record in the queue. */
async function threeChanges() {
  const { store } = await openStore();
  const pupil = { student_id: 'P1', nom: 'Koné', prenoms: 'Awa', active: true };
  const classes = [{ classroom_id: 'C1', eleves: [pupil] }];
  // The pupil's version 4 is what her first change will expect; the class is given no version.
  const snapshot = { school_id: 'S1', nom: 'EPP', classes, _versions: { ecole: 4, eleves: { P1: 4 } } };
  await saveSchoolSnapshot(store, snapshot, store.beginDownload());
  // The first change expects version 4, the second follows the first, and the third follows the
  // second; neither follower has a version of its own.
  await changePupilLocally(store, 'S1', 'C1', 'P1', { nom: 'Un' });
  await changePupilLocally(store, 'S1', 'C1', 'P1', { sexe: 'F' });
  await setPupilActiveLocally(store, 'S1', 'C1', 'P1', false);
  const queue = async () =>
    (await store.db.query<Operation>('SELECT * FROM operations ORDER BY ordre')).map(
      ({ op_id, version_attendue, apres_op, etat }) => ({ op_id, version_attendue, apres_op, etat }),
    );
  // Name, sex and active come from the JSON, the rest from columns, so a test sees at once whether
  // active and retire agree. The store has only one pupil, hence the first row is hers.
  const row = async () => {
    const [found] = await store.db.query<Record<string, string>>('SELECT * FROM eleves');
    const { donnees, etat_local, version_serveur, retire } = found!;
    const { nom, sexe, active } = JSON.parse(donnees!) as typeof pupil & { sexe?: string };
    return { nom, sexe, active, etat_local, version_serveur, retire };
  };
  const [first, second, third] = (await queue()).map(({ op_id }) => op_id) as [string, string, string];
  return { store, queue, row, pupil, first, second, third };
}

// A change that the backend had already applied must end exactly like one it applies now, so that
// sending it twice does no harm.
test.each(['APPLIQUEE', 'DEJA_APPLIQUEE'])(
  '%s: the follower expects the new version, and the record keeps the phone’s content until all is applied',
  async (statut) => {
    const { store, queue, row, pupil, first, second, third } = await threeChanges();
    // The backend knows only the first change here: its record has the new name but no sex, and
    // the pupil is still active.
    const value = { ...pupil, nom: 'Un' };
    // No operation has this identifier. Its conflict must be passed over, and the batch still
    // counts as wholly applied.
    const unknown = { op_id: 'autre', statut: 'CONFLIT' };
    expect(await applySyncResults(store, [{ op_id: first, statut, version: 5, valeur: value }, unknown])).toBe(true);
    expect(await queue()).toEqual([
      { op_id: second, version_attendue: 5, apres_op: null, etat: 'en_attente' },
      { op_id: third, version_attendue: null, apres_op: second, etat: 'en_attente' },
    ]);
    // The answer of the first change must not undo the two that wait, so sexe stays F and the
    // pupil stays put away although the backend's record says otherwise.
    const local = { nom: 'Un', sexe: 'F', active: false, retire: 1 };
    expect(await row()).toEqual({ ...local, etat_local: 'modifie', version_serveur: '5' });
    const final = { ...value, sexe: 'F', active: false };
    await applySyncResults(store, [
      { op_id: second, statut, version: 6, valeur: value },
      { op_id: third, statut, version: 7, valeur: final },
    ]);
    expect(await row()).toEqual({ ...local, etat_local: 'synchronise', version_serveur: '7' });
    // Each applied operation leaves one row here, and the unknown one leaves none.
    expect(await store.db.query('SELECT op_id FROM acquittements')).toHaveLength(3);
  },
);

test('a change made while a batch was on its way expects what the last of the batch gave', async () => {
  const { store, queue, pupil, first, second, third } = await threeChanges();
  // This fourth change is queued behind the third. The batch gives versions 5, 6 and 7, so once
  // its predecessors are gone it must expect 7, not the 4 from which the pupil started.
  await changePupilLocally(store, 'S1', 'C1', 'P1', { nom: 'Deux' });
  const applied = [first, second, third].map((op_id, index) => ({ op_id, statut: 'APPLIQUEE', version: 5 + index }));
  await applySyncResults(
    store,
    applied.map((result) => ({ ...result, valeur: { ...pupil, nom: 'Un', sexe: 'F', active: false } })),
  );
  expect(await queue()).toMatchObject([{ version_attendue: 7, apres_op: null }]);
});

test('who was put away here as a double, and taken back before the answer came, was not deleted on the other phone', async () => {
  const { store, pupil, first, second, third } = await threeChanges();
  // The pupil is taken back while the putting away is still unanswered, so the third result below
  // brings an inactive record that the phone has already moved on from.
  await setPupilActiveLocally(store, 'S1', 'C1', 'P1', true);
  const away = { ...pupil, active: false, doublons: { P1: 'P2' } };
  await applySyncResults(store, [
    { op_id: first, statut: 'APPLIQUEE', version: 5, valeur: pupil },
    { op_id: second, statut: 'APPLIQUEE', version: 6, valeur: pupil },
    { op_id: third, statut: 'APPLIQUEE', version: 7, valeur: away },
  ]);
  // She is put away once more, so she is inactive on both sides. That came from this phone's own
  // changes and may not be reported as a deletion made elsewhere.
  await setPupilActiveLocally(store, 'S1', 'C1', 'P1', false);
  expect((await deletedElsewhere(store)).pupils).toEqual([]);
});

test('a conflict in the middle of a batch blocks its own record and keeps the results around it', async () => {
  const { store, first, second, third } = await threeChanges();
  await changeSchoolLocally(store, 'S1', { nom: 'B' });
  const [school] = await store.db.query<{ op_id: string }>("SELECT op_id FROM operations WHERE cle = 'ecole:S1'");
  // The four results differ on purpose: only the school's change is applied and leaves the queue,
  // and the one answered EN_ATTENTE stays as it was.
  const all = await applySyncResults(store, [
    { op_id: first, statut: 'CONFLIT', version: 9, valeur: { nom: 'Serveur' } },
    { op_id: second, statut: 'EN_ATTENTE' },
    { op_id: third, statut: 'REFUSEE' },
    { op_id: school!.op_id, statut: 'APPLIQUEE', version: 5, valeur: { school_id: 'S1', nom: 'B' } },
  ]);
  expect(all).toBe(false);
  // The conflict stores the backend's version and record in reponse, for the decision to come. The
  // other two keep what was noted there of the pupil before the change, such as active being true
  // before she was put away. A refusal without a message gets a default one.
  expect(await store.db.query('SELECT etat, message, reponse FROM operations ORDER BY ordre')).toEqual([
    {
      etat: 'conflit',
      message: 'Cet élément a été modifié sur le serveur depuis votre dernière connexion.',
      reponse: '{"version":9,"valeur":{"nom":"Serveur"}}',
    },
    { etat: 'en_attente', message: null, reponse: '{"valeur":{"sexe":"","active":true}}' },
    { etat: 'refusee', message: 'Refusée par le serveur', reponse: '{"valeur":{"active":true}}' },
  ]);
});

test('a change that is refused with the very version that it expects is not sent for ever', async () => {
  const { store, queue, pupil } = await threeChanges();
  const states = [];
  // The first pass finds the name as it was before the change, so the operation is queued again
  // and expects 9. The second pass answers with 9 again, which would repeat without end if it
  // didn't become a conflict. The identifier is read anew in each pass, because sending again
  // changes it.
  for (const _ of [1, 2]) {
    await applySyncResults(store, [{ op_id: (await queue())[0]!.op_id, statut: 'CONFLIT', version: 9, valeur: pupil }]);
    states.push((await queue())[0]);
  }
  expect(states).toMatchObject([{ etat: 'en_attente', version_attendue: 9 }, { etat: 'conflit' }]);
});

test('an answer without the record leaves the pupil as she is shown', async () => {
  const { store, queue, row, first } = await threeChanges();
  const before = await row();
  // Without valeur there is no content to take over, but the version still counts: the row and the
  // next operation both move to 5.
  await applySyncResults(store, [{ op_id: first, statut: 'APPLIQUEE', version: 5 }]);
  expect(await row()).toEqual({ ...before, version_serveur: '5' });
  expect((await queue())[0]).toMatchObject({ version_attendue: 5 });
});

test('a pupil who was changed and then put away is no conflict, whatever was noted of what stood there', async () => {
  const { store, queue, pupil, first, second } = await threeChanges();
  // Without this note, there is nothing to compare the backend's record with when the putting away
  // comes to the head of the queue.
  await store.db.execute("UPDATE operations SET reponse = NULL WHERE type = 'archiver_eleve'");
  const valeur = { ...pupil, nom: 'Un', sexe: 'F' };
  // Both results carry version 6 and a record that is still active, since the third change hasn't
  // been sent. That one must go on waiting and expect 6.
  await applySyncResults(
    store,
    [first, second].map((op_id) => ({ op_id, statut: 'APPLIQUEE', version: 6, valeur })),
  );
  expect(await queue()).toMatchObject([{ version_attendue: 6 }]);
});

test('a mark entered while the erasure of the former one is on its way has its place', async () => {
  const { store } = await openStore();
  const subject = { student_id: 'P1', type_evaluation: 'Composition 1', discipline: 'Dictee' };
  const place = { school_id: 'S1', classroom_id: 'C1', annee_scolaire: year, ...subject };
  await eraseMarkLocally(store, place);
  const [erased] = await store.db.query<Operation>('SELECT * FROM operations');
  await saveMarkLocally(store, { ...place, niveau: 'CM2', note_obtenue: 5, bareme: 20 });
  // The erasure is answered with null, which by itself would withdraw the row. The mark of 5
  // entered since then still waits, so it has to stay in the list.
  await applySyncResults(store, [{ op_id: erased!.op_id, statut: 'APPLIQUEE', version: 3, valeur: null }]);
  const [marks] = (await readStoredClassMarks(store, 'C1', year))!;
  expect(marks.notes).toMatchObject([{ ...subject, niveau: 'CM2', note_obtenue: 5 }]);
});

test('an erased mark is withdrawn, an appreciation takes the backend’s text', async () => {
  const { store } = await threeChanges();
  const place = { school_id: 'S1', classroom_id: 'C1', student_id: 'P1', annee_scolaire: year };
  // The subject contains the sign that joins the parts of a mark's key, so a key split at that
  // sign would find the wrong row.
  await eraseMarkLocally(store, { ...place, type_evaluation: 'Composition 1', discipline: 'Calcul|mental' });
  await saveCommentLocally(store, { ...place, texte: 'Bien' });
  // The three changes of the pupil are in the queue too and are left out, so that the mark and the
  // appreciation are the two results, in that order.
  const operations = await store.db.query<Operation>(
    "SELECT * FROM operations WHERE cle NOT LIKE 'eleve:%' ORDER BY ordre",
  );
  const [mark, comment] = operations.map(({ op_id }) => ({ op_id, statut: 'APPLIQUEE', version: 2 }));
  await applySyncResults(store, [
    { ...mark, valeur: null },
    { ...comment, valeur: { texte: 'Très bien' } },
  ]);
  const state = { etat_local: 'synchronise', version_serveur: '2' };
  expect(await store.db.query('SELECT etat_local, version_serveur, retire FROM notes')).toEqual([
    { ...state, retire: 1 },
  ]);
  expect(await store.db.query('SELECT etat_local, version_serveur, texte FROM appreciations')).toEqual([
    { ...state, texte: 'Très bien' },
  ]);
});

/**
 * The name is neither the former Koné nor the Un typed here, so this is a true conflict on the
 * field that the first change touches.
 */
const conflict = { statut: 'CONFLIT', version: 9, valeur: { student_id: 'P1', nom: 'Serveur', active: true } };

test('keeping the phone’s version sends it again under a new name, at its place in the chain', async () => {
  const { store, queue, first, second, third } = await threeChanges();
  await applySyncResults(store, [
    { op_id: first, ...conflict },
    { op_id: second, ...conflict },
  ]);
  // The order matters for the links: the second operation has to follow the first one's new
  // identifier, and the third, which wasn't in conflict, has to follow the second one's.
  await keepLocalVersion(store, first);
  await keepLocalVersion(store, second);
  const [one, two, three] = await queue();
  // Four different identifiers mean that both operations got a new one and that neither took over
  // an old one.
  expect(new Set([one!.op_id, two!.op_id, first, second]).size).toBe(4);
  expect([one, two, three]).toEqual([
    { op_id: one!.op_id, version_attendue: 9, apres_op: null, etat: 'en_attente' },
    { op_id: two!.op_id, version_attendue: null, apres_op: one!.op_id, etat: 'en_attente' },
    { op_id: third, version_attendue: null, apres_op: two!.op_id, etat: 'en_attente' },
  ]);
});

test('what another phone changed in other fields is no conflict, unless it has deleted the record', async () => {
  // Only contacts differs from the record that the change was made on, while the change itself is
  // of nom. The two don't meet, so it is queued again with version 9 and without a question.
  const { store, queue, pupil, first } = await threeChanges();
  const there = { ...pupil, contacts: '0707' };
  await applySyncResults(store, [{ op_id: first, statut: 'CONFLIT', version: 9, valeur: there }]);
  const [again] = await queue();
  expect(again).toMatchObject({ etat: 'en_attente', version_attendue: 9 });
  expect(again!.op_id).not.toBe(first);

  const other = await threeChanges();
  // The name is untouched here as well, but an inactive record is a deletion, and that has to be
  // asked about whatever the fields say.
  const deleted = { ...there, active: false };
  await applySyncResults(other.store, [{ op_id: other.first, statut: 'CONFLIT', version: 9, valeur: deleted }]);
  expect((await other.queue())[0]).toMatchObject({ etat: 'conflit' });
});

test('a conflict whose answer is damaged is not stuck: the phone’s version brings a new answer', async () => {
  const { store, queue, first } = await threeChanges();
  await applySyncResults(store, [{ op_id: first, ...conflict }]);
  // The stored answer is cut in the middle of its JSON, so neither the version nor the record can
  // be read from it.
  await store.db.execute("UPDATE operations SET reponse = '{\"vers' WHERE etat = 'conflit'");
  await expect(keepServerVersion(store, first)).rejects.toThrow('not a JSON object');
  await keepLocalVersion(store, first);
  // With no readable version the operation expects 0 and goes out again, instead of staying
  // blocked for good.
  expect((await queue())[0]).toMatchObject({ version_attendue: 0, apres_op: null, etat: 'en_attente' });
});

test('keeping the backend’s version lays the later changes over it', async () => {
  const { store, queue, row, first, second, third } = await threeChanges();
  await applySyncResults(store, [{ op_id: first, ...conflict }]);
  await keepServerVersion(store, first);
  // The first change is given up, so the second becomes the head of the chain and expects the 9 of
  // the accepted record.
  expect(await queue()).toEqual([
    { op_id: second, version_attendue: 9, apres_op: null, etat: 'en_attente' },
    { op_id: third, version_attendue: null, apres_op: second, etat: 'en_attente' },
  ]);
  // The name is the backend's, while the sex and the putting away are still the phone's, as their
  // operations wait.
  const layered = { nom: 'Serveur', sexe: 'F', active: false, retire: 1 };
  expect(await row()).toEqual({ ...layered, etat_local: 'modifie', version_serveur: '9' });
  const changedToo = { ...conflict, valeur: { ...conflict.valeur, sexe: 'M' } };
  await applySyncResults(store, [
    { op_id: second, ...changedToo },
    { op_id: third, ...changedToo },
  ]);
  // With the last two given up as well, nothing of the phone's is left over the record: the sex
  // becomes M, and the pupil is active and listed again.
  await keepServerVersion(store, second);
  await keepServerVersion(store, third);
  expect(await row()).toMatchObject({
    nom: 'Serveur',
    sexe: 'M',
    active: true,
    retire: 0,
    etat_local: 'synchronise',
  });
});

test('a refused change goes again or is given up; what follows it still expects the version it was made on', async () => {
  const { store, queue, row, first, second, third } = await threeChanges();
  await applySyncResults(store, [{ op_id: first, statut: 'REFUSEE', message: 'Non.' }]);
  await keepServerVersion(store, first); // no conflict: nothing happens
  // A refused change goes again under the same identifier and with version 4, unlike a conflict,
  // which gets a new identifier.
  await retryRefused(store, first);
  expect((await queue())[0]).toEqual({ op_id: first, version_attendue: 4, apres_op: null, etat: 'en_attente' });
  await applySyncResults(store, [{ op_id: first, statut: 'REFUSEE' }]);
  // Only the name goes back to Koné. The refused change never reached the record there, so the
  // second still expects version 4.
  await abandonRefused(store, first);
  expect(await row()).toMatchObject({ nom: 'Koné', sexe: 'F' });
  expect(await queue()).toEqual([
    { op_id: second, version_attendue: 4, apres_op: null, etat: 'en_attente' },
    { op_id: third, version_attendue: null, apres_op: second, etat: 'en_attente' },
  ]);
  await applySyncResults(
    store,
    [second, third].map((op_id) => ({ op_id, statut: 'REFUSEE' })),
  );
  await abandonRefused(store, second);
  await abandonRefused(store, third);
  expect(await row()).toMatchObject({ etat_local: 'synchronise', version_serveur: '4' });

  // a class that the backend refused goes, and takes along what was put in it
  const born = await createClassLocally(store, 'S1', { nom: 'A', niveau: 'CM2', annee_scolaire: year });
  // This change, the pupil and her appreciation all depend on the creation of the class, whereas
  // the school's change doesn't.
  await changeClassLocally(store, 'S1', born, { nom: 'B' });
  const pupil = await createPupilLocally(store, 'S1', born, { nom: 'Yao', prenoms: 'Awa' });
  const place = { school_id: 'S1', classroom_id: born, student_id: pupil, annee_scolaire: year };
  await saveCommentLocally(store, { ...place, texte: 'Bien' });
  await changeSchoolLocally(store, 'S1', { nom: 'B' });
  const [creation] = await queue();
  await applySyncResults(store, [{ op_id: creation!.op_id, statut: 'REFUSEE' }]);
  // Giving up the creation has to take its dependants out of the queue, as they could never be
  // applied without the class. The class row remains, but is withdrawn and no longer counts as
  // new.
  await abandonRefused(store, creation!.op_id);
  expect(await store.db.query('SELECT type FROM operations')).toEqual([{ type: 'modifier_ecole' }]);
  expect(await store.db.query('SELECT etat_local, retire FROM classes WHERE classroom_id = ?', [born])).toEqual([
    { etat_local: 'synchronise', retire: 1 },
  ]);
});

test('what the teacher decides against does not come back with a later change of the same mark or field', async () => {
  const { store, queue, first, second, third } = await threeChanges();
  // The queue is emptied, so that the identifiers picked out below belong to the changes made from
  // here on.
  for (const id of [first, second, third]) await store.db.execute('DELETE FROM operations WHERE op_id = ?', [id]);
  await changePupilLocally(store, 'S1', 'C1', 'P1', { contacts: '0909' });
  // The field contacts is typed three times, as 0909, 0707 and 0808, and the last two times
  // together with another field. The other fields must outlive a decision about contacts.
  await changePupilLocally(store, 'S1', 'C1', 'P1', { contacts: '0707', matricule: '7A' });
  const place = { school_id: 'S1', classroom_id: 'C1', student_id: 'P1', annee_scolaire: year, niveau: 'CM2' };
  const mark = { ...place, type_evaluation: 'Composition 1', discipline: 'Dictee', bareme: 20 };
  for (const note_obtenue of [5, 6, 7]) await saveMarkLocally(store, { ...mark, note_obtenue });
  await changePupilLocally(store, 'S1', 'C1', 'P1', { contacts: '0808', conduite: 'Bonne' });

  // The first entry is the change to 0909 and the third is the first entry of the mark; the second
  // is skipped.
  const [field, , typed] = (await queue()).map(({ op_id }) => op_id);
  await applySyncResults(store, [
    { op_id: field, statut: 'CONFLIT', version: 9, valeur: { ...conflict.valeur, contacts: '01' } },
    { op_id: typed, statut: 'CONFLIT', version: 3, valeur: { ...mark, note_obtenue: 9 } },
  ]);
  // The teacher is asked about what was typed last, 0808 and 7, although the conflicts came on the
  // earliest changes, 0909 and 5.
  const asked = await selectBlockedOperations(store);
  expect(asked.map(({ donnees }) => JSON.parse(donnees) as object)).toMatchObject([
    { champs: { contacts: '0808' } },
    { note_obtenue: 7 },
  ]);
  // Taking the backend's side must strip contacts from every waiting change of the pupil and drop
  // all entries of the mark, or a later one would bring the rejected value back.
  for (const { op_id } of asked) await keepServerVersion(store, op_id);
  const left = await store.db.query<Operation>('SELECT * FROM operations ORDER BY ordre');
  expect(left.map(({ donnees }) => (JSON.parse(donnees) as { champs: object }).champs)).toEqual([
    { matricule: '7A' },
    { conduite: 'Bonne' },
  ]);
  // What is left is chained again: the change of matricule expects the accepted version 9, and the
  // change of conduite follows it.
  expect(left.map(({ apres_op, version_attendue }) => [apres_op, version_attendue])).toEqual([
    [null, 9],
    [left[0]!.op_id, null],
  ]);
  const [pupil] = (await readStoreSnapshot(store, 'S1'))!.classes[0]!.eleves;
  expect(pupil).toMatchObject({ contacts: '01', matricule: '7A', conduite: 'Bonne' });
  const [marks] = (await readStoredClassMarks(store, 'C1', year))!;
  expect(marks.notes).toMatchObject([{ note_obtenue: 9 }]);
});
