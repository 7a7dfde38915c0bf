/*
 * Plays a phone against a test backend and checks what happens to records that wait to be sent
 * when answers get lost, come late or refuse, or when another phone writes the same record. A test
 * edits the kindergarten store, runs a synchronisation, then compares the outcome with the
 * backend's rows and the phone's copy. The backend, the phone's clock and that store are set up
 * once and shared, so the queue and the elapsed time carry over from test to test. The counts
 * expected here therefore hold only if the earlier tests left the kindergarten queue empty. Where
 * a second phone is needed, a test starts its own services, on the same backend or on an isolated
 * one.
 */
import { expect, test } from 'vitest';
import { answerLost, page, refusing, unreachable, type Fault } from '../../../backend/http/trouble';
import { recordKey } from '../../../backend/data/records';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { loadSchools } from '../client/schoolData';
import { createClassLocally } from '../mainStore/schoolEdits';
import { createPupilLocally } from '../mainStore/pupilEdits';
import { acceptServerVersion, keepLocalVersion, listProblemOperations } from './decisions';
import { sendEverything, startSendingRecords } from './allModules';
import { kindergarten, remediation } from './modules';
import { kindergartenRecords, moduleSyncSentence, remediationRecords, type ClassPlace } from './moduleRecords';
import type { NewRecord } from './recordEdits';
import { recordStoreFileName } from './recordStore';
import { applyResults } from './results';

const backend = testBackend();
const { app, phone } = startServices(backend);
await app.requests.ask('GET', '/compte/appareils');
const sample = sampleSchool({ classes: { GS: 3, CE1: 3 } });
keepSchool(backend.data, firstAccount(backend.data), sample);
const [{ school_id, classroom_id, student_id }] = sample.pupils as [(typeof sample.pupils)[0]];
const place = { school_id, classroom_id };
const journal: NewRecord = { ...place, type: 'journal', donnees: { texte: 'Chants' } };
const observation: NewRecord = {
  ...{ ...place, type: 'observation', student_id },
  donnees: {
    ...{ niveau: 'GS', discipline: 'FR', date: '2026-10-05', critere: 'Parle', contexte: 'Accueil' },
    appreciation: 'acquis',
  },
};

const module = app.service(kindergartenRecords);
const store = await module.open();
const create = (record: NewRecord) => store.edit((records) => records.createRecord(record));
const change = (id: string, texte: string) => store.edit((records) => records.updateRecord(id, { texte }));
/**
 * Without an argument the sample class is downloaded after the sending. A test that wants to send
 * and download nothing calls `module.synchronise([])` itself, which also gives it the counts
 * instead of the sentence.
 */
const synchronise = async (...classes: ClassPlace[]) =>
  moduleSyncSentence(kindergarten, await module.synchronise(classes.length > 0 ? classes : [place]));
const keyOf = (id: string) => recordKey('maternelle', { ...place, id });
const there = (id: string) => backend.data.moduleRecords.get(keyOf(id));
/** Another phone of the account changes it. */
const changeElsewhere = (id: string, texte: string) =>
  backend.data.transaction(() => {
    const row = there(id)!;
    const record = { ...row.record, donnees: { texte } };
    // The higher version makes this count as a change from elsewhere: a phone that still expects
    // version 1 finds 2, and its own change ends in a conflict.
    backend.data.moduleRecords.set(keyOf(id), { ...row, version: row.version + 1, record });
  });
/**
 * This sentence comes only when no operation is left, neither waiting nor in conflict nor refused,
 * so expecting it also checks that the whole queue is empty.
 */
const upToDate = 'Données de la maternelle à jour.';

test('a long queue leaves in one run, and what another phone has written comes back', async () => {
  // All 250 creations are queued in one edit. The last one is kept, as it stands at the end of the
  // queue. One run makes at most 20 exchanges, so the parts must be large enough to carry
  // everything within that limit.
  const made = await store.edit(async (records) => {
    for (let index = 0; index < 249; index++) await records.createRecord(journal);
    return records.createRecord(journal);
  });
  expect(await synchronise()).toBe(upToDate);
  // An exchange may carry acknowledgements alone, so the run goes on after the last operation
  // until these have been taken too.
  expect(await store.db.query('SELECT * FROM acquittements')).toEqual([]);
  changeElsewhere(made.id, 'Rondes');
  expect(await synchronise()).toBe(upToDate);
  // The creation gave version 1 and the other phone's change version 2. The content is replaced,
  // while the record still names this phone as its origin.
  expect(await store.getRecord(made.id)).toMatchObject({
    donnees: { texte: 'Rondes' },
    version_serveur: 2,
    etat_local: 'synchronise',
    appareil_origine: store.identity,
  });
});

test('what a very slow network does not carry at once leaves in smaller parts', async () => {
  await store.edit((records) => records.createRecords(Array.from({ length: 40 }, () => journal)));
  let requests = 0;
  const firstTooSlow: Fault = (handle) => (++requests === 1 ? new Promise(() => {}) : handle());
  const ended = backend.trouble.begin(firstTooSlow, 'POST /sync/maternelle');
  const run = module.synchronise([]);
  // The clock may move only once the request is under way. That request never answers, so nothing
  // but the passing of time can end it.
  await expect.poll(() => requests).toBe(1);
  await phone.clock.advance(15_000);
  expect(await run).toMatchObject({ pending: 0 });
  expect(requests).toBe(5); // after the first, parts of 10, 20 and 10, and the acknowledgements
  ended();
});

test('what was applied but not heard of, and edited since, is applied once and then changed', async () => {
  const { id } = await create(journal);
  backend.trouble.once(answerLost, 'POST /sync/maternelle');
  expect(await synchronise()).toBe(
    'Synchronisation de la maternelle reportée : vos saisies restent enregistrées sur cet appareil.',
  );
  await change(id, 'Danse');
  // The creation has already left once, so the first edit cannot go into it and is queued behind
  // it as a change. That change has not left yet, so this second edit replaces its content. The
  // backend thus ends at version 2: one creation and one change, not two.
  await change(id, 'Danse et chants');
  expect(await module.synchronise([])).toMatchObject({ pending: 0 });
  expect(there(id)).toMatchObject({ version: 2, record: { donnees: { texte: 'Danse et chants' } } });
});

test('an edit made while an answer is on its way stays, and leaves next time', async () => {
  const { id } = await create(journal);
  await synchronise();
  const edits = ['Danse', 'Danse et chants']; // during the question what the backend takes, and the download
  const whileAnswering: Fault = async (handle) => {
    const answer = await handle();
    // The edit falls between the backend's answer and its arrival on the phone. The first, during
    // the capabilities, comes before the sending and still leaves in this run as version 2. The
    // second, during the download, must survive the older copy that arrives, and becomes version 3
    // in the next run.
    await change(id, edits.shift()!);
    return answer;
  };
  backend.trouble.begin(whileAnswering, 'GET /sync/maternelle', 2);
  expect(await synchronise()).toBe("1 saisie de la maternelle en attente d'envoi.");
  expect(await store.getRecord(id)).toMatchObject({ donnees: { texte: 'Danse et chants' }, etat_local: 'modifie' });
  expect(await synchronise()).toBe(upToDate);
  expect(there(id)).toMatchObject({ version: 3, record: { donnees: { texte: 'Danse et chants' } } });
});

test('records of a class or pupil that the backend does not know yet wait for them', async () => {
  await loadSchools(app.api);
  const main = (await app.api.getMainStore())!;
  // With the main queue blocked, the new class and pupil stay among the creations that wait to be
  // sent, and this is what holds their records back.
  const offline = backend.trouble.begin(unreachable, 'POST /sync/operations');
  const newClass = await createClassLocally(main, school_id, { nom: 'PS', niveau: 'PS', annee_scolaire: '2026-2027' });
  const newPupil = await createPupilLocally(main, school_id, classroom_id, { nom: 'Yao', prenoms: 'Awa' });
  await create({ ...journal, classroom_id: newClass });
  await create({ ...observation, student_id: newPupil });
  // This one concerns a class and a pupil that the backend knows, so it leaves at once: of three
  // records, two keep waiting.
  await create(observation);
  const classes = [{ school_id, classroom_id: newClass }, place];
  expect(await synchronise(...classes)).toBe("2 saisies de la maternelle en attente d'envoi.");
  offline();
  await app.sync.requestSync();
  expect(await synchronise(...classes)).toBe(upToDate);
});

test('a conflict or refusal waits for the teacher, and what follows waits for it', async () => {
  const [mine, theirs] = [await create(journal), await create(journal)];
  await synchronise();
  for (const { id } of [mine, theirs]) {
    changeElsewhere(id, 'Ailleurs');
    await change(id, 'Ici');
  }
  // Unlike a class that waits in the main queue, this one is unknown to the phone as well, so the
  // record is not held back but sent, and refused.
  const nowhere = await create({ ...journal, classroom_id: 'CLS-inconnue' });
  expect(await synchronise()).toBe('3 éléments de la maternelle à vérifier (modifiés ailleurs ou refusés).');
  // An operation in conflict is not rewritten. The edit is queued behind it, which is why the list
  // below still shows "Ici" as the phone's version.
  await change(mine.id, 'Ici, plus tard');
  const waiting = await listProblemOperations(store);
  expect(waiting).toMatchObject([
    { etat: 'conflit', type: 'journal', here: { texte: 'Ici' }, onServer: { texte: 'Ailleurs' } },
    { etat: 'conflit' },
    { etat: 'refusee', message: expect.stringContaining('introuvable') as string, onServer: undefined },
  ]);
  const [first, second, third] = waiting.map(({ op_id }) => op_id) as [string, string, string];
  await keepLocalVersion(store, first);
  await keepLocalVersion(store, first); // a second tap
  await acceptServerVersion(store, second);
  await acceptServerVersion(store, third);
  expect(await synchronise()).toBe(upToDate);
  // The creation is version 1, the other phone's change 2, "Ici" once the teacher insists 3, and
  // the edit that waited behind it 4. A second tap that counted would have raised this further.
  expect(there(mine.id)).toMatchObject({ version: 4, record: { donnees: { texte: 'Ici, plus tard' } } });
  expect(await store.getRecord(theirs.id)).toMatchObject({ donnees: { texte: 'Ailleurs' }, version_serveur: 2 });
  // The backend never had this record, so giving it up leaves nothing to go back to, and it ends
  // as deleted on the phone.
  expect(await store.getRecord(nowhere.id)).toMatchObject({ supprime: true, etat_local: 'synchronise' });
});

test('a record that the backend does not understand waits for the teacher, and holds back no other', async () => {
  const [damaged, fine] = [await create(journal), await create(journal)];
  // both together, then the first alone
  backend.trouble.begin(refusing(422, 'CHAMP_INCONNU'), 'POST /sync/maternelle', 2);
  // `pending` counts the whole queue, problems included: the one operation left is the one set
  // aside, and the other record has gone.
  expect(await module.synchronise([])).toMatchObject({ problems: 1, pending: 1 });
  expect(there(fine.id)).toBeDefined();
  expect(await listProblemOperations(store)).toMatchObject([
    { message: expect.stringMatching(/^Le serveur ne comprend pas/) as string },
  ]);
  // An edit puts a refused operation back in the queue with the new content and a new identifier,
  // so it leaves without `retry`.
  await change(damaged.id, 'Rondes');
  expect(await module.synchronise([])).toMatchObject({ pending: 0 });
});

test('a module whose file cannot be opened keeps the other one from nothing', async () => {
  const other = startServices(backend);
  const { databases, identity } = other.app.api.around;
  const broken = await databases.open(await recordStoreFileName(kindergarten, await identity()));
  // The file now carries a version but has no tables, and using it fails with the "no such table"
  // expected below.
  await broken.execute('PRAGMA user_version = 1');
  await broken.close();
  const own = await other.app.service(remediationRecords).open();
  await own.edit((edits) => edits.createRecord({ ...place, type: 'groupe', donnees: {} }));
  await expect(sendEverything(other.app)).rejects.toThrow('no such table');
  // The refusal shows that this module did reach the backend, although the whole ends with the
  // other one's failure.
  expect(await own.countOperations()).toEqual({ pending: 1, problems: 1 }); // another account's class
});

test('two phones that wrote the same have nothing to decide, and a later edit follows', async () => {
  const { id } = await create(journal);
  await synchronise();
  changeElsewhere(id, 'Ici');
  await change(id, 'Ici');
  const editedMeanwhile: Fault = async (handle) => {
    const answer = await handle();
    await change(id, 'Ici, plus tard');
    return answer;
  };
  backend.trouble.once(editedMeanwhile, 'POST /sync/maternelle');
  expect(await synchronise()).toBe(upToDate);
  // The creation, the other phone's "Ici" and the later edit make three versions. The phone's own
  // "Ici" adds none, since it equals what the backend has.
  expect(there(id)).toMatchObject({ version: 3, record: { donnees: { texte: 'Ici, plus tard' } } });
});

test('a change given up without the backend’s copy is replaced by the next download', async () => {
  const { id } = await create(journal);
  await synchronise();
  await change(id, 'Ici');
  // The answer is made by hand to leave out the backend's copy, so that accepting the server's
  // version has nothing to put in place until the next download.
  const answer = { statut: 'REFUSEE', message: 'Non.' };
  const [{ op_id }] = (await store.db.query<{ op_id: string }>('SELECT op_id FROM operations')) as [{ op_id: string }];
  await applyResults(store, [{ ...answer, op_id }], []);
  await acceptServerVersion(store, op_id);
  await synchronise();
  expect(await store.getRecord(id)).toMatchObject({ donnees: journal.donnees, supprime: false });
});

test('a refused observation takes its correction, and leaves again; another one leaves when the teacher asks', async () => {
  const schoolClass = backend.data.classes.get(classroom_id)!;
  backend.data.transaction(() => backend.data.classes.delete(classroom_id));
  const [refused, other] = [await create(observation), await create(observation)];
  expect(await module.synchronise([])).toMatchObject({ problems: 2, pending: 2 });
  expect(await listProblemOperations(store)).toMatchObject([{ onlyHere: true }, { onlyHere: true }]);
  backend.data.transaction(() => backend.data.classes.set(classroom_id, schoolClass));
  // The class is back, but an ordinary run leaves refused operations alone, so both still count as
  // problems.
  expect(await module.synchronise([])).toMatchObject({ problems: 2, pending: 2 });
  const donnees = { ...observation.donnees, critere: 'Écoute' };
  // A correction of an observation is normally a new record that names the old one. Here the old
  // one was refused, so the correction goes into it and the identifier stays the same.
  expect((await create({ ...observation, donnees, remplace_id: refused.id })).id).toBe(refused.id);
  expect(await module.synchronise([place], { retry: true })).toMatchObject({ pending: 0 });
  expect(there(refused.id)).toMatchObject({ version: 1, record: { donnees } });
  expect(there(other.id)).toMatchObject({ version: 1, record: { donnees: observation.donnees } });
});

test.each([
  [
    'a refusal',
    refusing(404, undefined, 'Route inconnue : GET /sync/remediation/capacites'),
    /^Le serveur ne gère pas/,
  ],
  ['a page', page(), /^Synchronisation PNAPAS reportée/],
  ['no network', unreachable, /^Synchronisation PNAPAS reportée/],
])('a backend that answers %s keeps everything on the phone', async (_, fault, text) => {
  const records = app.service(remediationRecords);
  const own = await records.open();
  await own.edit((edits) => edits.createRecord({ ...place, type: 'groupe', donnees: {} }));
  // Read before the run, because each row of the table leaves its own record in the queue of the
  // same store.
  const { pending } = await own.countOperations();
  backend.trouble.once(fault, 'GET /sync/remediation/capacites');
  const result = await records.synchronise([place]);
  expect(moduleSyncSentence(remediation, result)).toMatch(text);
  expect(result.pending).toBe(pending);
});

test('records leave by themselves a moment after the last edit, and later where there was no network', async () => {
  await synchronise();
  const { id: fromBefore } = await create(journal); // the application ended before it could leave
  await phone.clock.advance(60_000);
  startSendingRecords(app, phone.clock);
  // The record was queued before anything listened for edits, so starting must itself look for
  // what waits.
  await phone.clock.advance(10_000);
  await expect.poll(() => there(fromBefore)).toBeDefined();
  const offline = backend.trouble.begin(unreachable, 'GET /sync/maternelle/capacites');
  const { id } = await create(journal);
  await phone.clock.advance(10_000);
  expect(there(id)).toBeUndefined();
  offline();
  // on a busy machine the first try may not have ended yet
  const afterAWhile = async () => {
    await phone.clock.advance(120_000);
    return there(id);
  };
  await expect.poll(afterAWhile).toBeDefined();
  await change(id, 'Rondes');
  await phone.clock.advance(10_000);
  await expect.poll(() => there(id)).toMatchObject({ version: 2 });
});

test('a phone that never opened the module has what another one wrote, once it asks before a paper is made', async () => {
  const isolated = testBackend();
  const other = startServices(isolated);
  await loadSchools(other.app.api);
  keepSchool(isolated.data, firstAccount(isolated.data), sample);
  const records = other.app.service(kindergartenRecords);
  // The order matters: the class is asked about first, and only then is it checked that this made
  // no file. The empty answer also counts as received, so the class is not asked about again for a
  // minute.
  expect([await records.bringUpToDate([place]), await records.openIfUsed()]).toEqual([true, undefined]);

  const record = { ...journal, id: 'MT-1', supprime: false, cree_le: '2026-10-05T08:00:00Z' };
  isolated.data.transaction(() => {
    const row = { module: 'maternelle' as const, version: 1, auteur: 'autre', record };
    isolated.data.moduleRecords.set(recordKey('maternelle', record), row);
  });
  // Without this minute the class would still count as fresh, and the next call would answer true
  // without noticing that the phone is offline.
  await other.phone.clock.advance(60_000);
  other.phone.offline = true;
  expect(await records.bringUpToDate([place])).toBe(false);
  other.phone.offline = false;
  expect(await records.bringUpToDate([place])).toBe(true);
  expect(await (await records.openIfUsed())?.getRecord('MT-1')).toMatchObject({ donnees: { texte: 'Chants' } });
});
