/*
 * Runs a SyncEngine on a client whose backend is an answer function, then checks the requests
 * sent, the status published and what is left in the store. The usual course is to queue schools,
 * ask for a run, and read backend.requests and engine.status. The answer function sees each
 * exchange and may confirm it, refuse it or throw, which is how slow networks, refusals and
 * failing stores are brought about. Timers are driven by clock.advance, so delays are checked to
 * the millisecond.
 */
import { expect, test } from 'vitest';
import { openClient } from '../../../testing/openClient';
import type { Outgoing } from '../../api/exchange';
import { TimeoutError } from '../../core/errors';
import { Listeners } from '../../core/listeners';
import type { MainStore } from '../mainStore/mainStore';
import { changeSchoolLocally, createSchoolLocally } from '../mainStore/schoolEdits';
import { abandonRefused } from '../mainStore/decisions';
import { selectBlockedOperations } from '../mainStore/queue';
import { mainStoreFileName, openMainStore } from '../mainStore/mainStore';
import { kindergarten } from '../moduleRecords/modules';
import { openRecordStore } from '../moduleRecords/recordStore';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { syncStatusSummary, type SyncStatus } from './status';
import { SyncEngine } from './syncEngine';

/**
 * Only the parts of a request that the tests read. bodyOf casts to it and checks nothing.
 */
interface Body {
  operations: { op_id: string; type: string; donnees: { nom?: string } }[];
  acquitter: string[];
}
const bodyOf = (request: Outgoing | undefined) => request?.body as unknown as Body;
/**
 * Settles every operation of the request under its own op_id. The spread of more comes last and so
 * replaces the defaults: the test of the full phone swaps valeur that way.
 */
const results = (request: Outgoing, statut = 'APPLIQUEE', more: object = {}) => ({
  status: 'SUCCESS',
  data: {
    resultats: bodyOf(request).operations.map(({ op_id }) => ({ op_id, statut, version: 1, valeur: {}, ...more })),
  },
});

/**
 * Telling connection or resumed fires the engine's triggers, but only once start has hooked them
 * up. The engine is not started here, so until a test does so, neither the period nor these events
 * cause a run.
 */
async function openEngine(answer: (request: Outgoing) => object = (request) => results(request)) {
  const opened = openClient(answer);
  const connection = new Listeners<boolean>();
  const resumed = new Listeners();
  const network = { connected: true, fetch: () => Promise.reject(new Error()), onChange: connection.add };
  const lifecycle = { visible: true, onResumed: resumed.add, onHidden: () => () => {}, flush: () => {} };
  const engine = new SyncEngine(opened.client, { clock: opened.clock, network, lifecycle });
  const store = (await opened.client.getMainStore())!;
  // Does not go through the client, whose localChanges arm the engine's delayed run. Names count
  // from 0, so École 70 is the 71st school.
  const add = async (count: number) => {
    for (let index = 0; index < count; index++)
      await createSchoolLocally(store, { nom: `École ${index}`, annee_scolaire: '2026-2027' });
  };
  return { ...opened, engine, store, add, connection, resumed };
}
const summary = (engine: SyncEngine) => syncStatusSummary(engine.status.value!);

test('a long queue leaves in one run, and its results are acknowledged', async () => {
  const { engine, backend, store, add, clock } = await openEngine();
  await add(250);
  const states: [string, number][] = [];
  engine.status.subscribe(() => states.push([engine.status.value!.state, engine.status.value!.pendingCount]));
  await engine.requestSync();
  // Each pair holds the operations sent and the results acknowledged. An exchange acknowledges
  // what the one before it settled: 250 leave as 100 + 100 + 50, and a fourth request without
  // operations acknowledges the last 50.
  const sent = backend.requests.map((request) => [bodyOf(request).operations.length, bodyOf(request).acquitter.length]);
  expect(sent).toEqual([
    [100, 0],
    [100, 100],
    [50, 100],
    [0, 50],
  ]);
  // Each sending publishes "enCours" with the queue counted just before it: 250, then 150, then
  // 50. The fourth exchange carries no operations, so it publishes no "enCours".
  expect(states).toEqual([
    ['enCours', 250],
    ['enCours', 150],
    ['enCours', 50],
    ['aJour', 0],
  ]);
  expect(engine.status.value).toMatchObject({ pendingCount: 0, justSent: true, lastSuccessAt: clock.now() });
  expect(summary(engine)).toBe('Synchronisation terminée — sauvegardé sur le serveur');
  expect(await store.db.query('SELECT * FROM acquittements')).toEqual([]);
  // With nothing to send or acknowledge, the run ends before any request but still publishes:
  // justSent falls back to false, which changes the summary.
  await engine.requestSync();
  expect(backend.requests).toHaveLength(4);
  expect(summary(engine)).toBe('Toutes vos modifications sont sauvegardées sur le serveur');
});

test('what a very slow network does not carry at once leaves in smaller parts', async () => {
  const { engine, backend, add } = await openEngine((request) => {
    if (bodyOf(request).operations.length > 30) throw new TimeoutError();
    return results(request);
  });
  await add(60);
  await engine.requestSync();
  // The 60 time out and stay queued, then leave as 15 + 30 + 15. The timeout does not end the run:
  // the loop picks a smaller batch and goes on. The last 0 only acknowledges.
  expect(backend.requests.map((request) => bodyOf(request).operations.length)).toEqual([60, 15, 30, 15, 0]);
  expect(engine.status.value).toMatchObject({ state: 'aJour', pendingCount: 0 });
});

test('nothing passes an operation that waits for the teacher, and a damaged one names itself', async () => {
  const { engine, backend, store, add } = await openEngine();
  await add(5);
  // Cuts the JSON of the third operation short. The batch ends before it, so 1 and 2 are sent and
  // 3 to 5 stay: pendingCount 3 includes the blocked one.
  await store.db.execute("UPDATE operations SET donnees = '{\"nom' WHERE ordre = 3");
  await engine.requestSync();
  expect(backend.requests.map((request) => bodyOf(request).operations.length)).toEqual([2, 0]);
  expect(engine.status.value).toMatchObject({ state: 'aResoudre', pendingCount: 3, blockedCount: 1 });
  expect(await store.db.query("SELECT ordre, message FROM operations WHERE etat = 'refusee'")).toEqual([
    { ordre: 3, message: expect.stringContaining('illisible') },
  ]);
});

test('the one operation that the backend does not understand is found, and holds back only what follows it', async () => {
  const { engine, backend, store, add } = await openEngine((request) => {
    const understood = bodyOf(request).operations.every(({ donnees }) => donnees.nom !== 'École 70');
    return understood ? results(request) : { code: 'REQUETE_MAL_FORMEE', message: 'body.operations.70: …' };
  });
  await add(90);
  await engine.requestSync();
  // Schools 0 to 69 went through. School 70 is blocked and 71 to 89 wait behind it: 1 + 19 = 20.
  expect(engine.status.value).toMatchObject({ state: 'aResoudre', pendingCount: 20, blockedCount: 1 });
  const [blocked] = await selectBlockedOperations(store);
  expect(blocked).toMatchObject({
    description: 'Nouvelle école « École 70 »',
    message: expect.stringMatching(/^Le serveur ne comprend pas/),
  });
  await abandonRefused(store, blocked!.op_id);
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ state: 'aJour', pendingCount: 0 });
  // Counts both runs: finding one operation among 90 must take far fewer requests than sending
  // them one by one.
  expect(backend.requests.length).toBeLessThan(30);
});

test('requests during a run are answered by one more pass', async () => {
  const { engine, backend, store, add } = await openEngine();
  await add(1);
  const runs: Promise<void>[] = [];
  backend.answer = (request) => {
    // These calls arrive while the run waits for its answer, so they get the promise of that run
    // and merely raise its flag for another pass. The length check keeps later answers from asking
    // again.
    if (runs.length < 3) runs.push(engine.requestSync(), engine.requestSync(), engine.requestSync());
    return results(request);
  };
  const first = engine.requestSync();
  await first;
  await Promise.all(runs);
  // One request sends the school and one acknowledges it. Three calls cost a single further pass,
  // not three.
  expect(backend.requests).toHaveLength(2);
  // an exchange that settles nothing ends the run
  await changeSchoolLocally(
    store,
    (await store.db.query<{ id: string }>('SELECT school_id AS id FROM ecoles'))[0]!.id,
    { nom: 'B' },
  );
  backend.answer = () => ({ status: 'SUCCESS', data: {} });
  await engine.requestSync();
  expect(backend.requests).toHaveLength(3);
  expect(summary(engine)).toBe('1 modification en attente de synchronisation');
});

test('it runs by itself after an edit, every two minutes, when the network returns and when the page is seen again', async () => {
  const { client, engine, backend, clock, connection, resumed } = await openEngine();
  // Goes through the client, unlike add, because the engine listens to the client's localChanges
  // to arm its timer.
  const edit = () =>
    client.writeLocalFirst(
      { scope: 'ecoles' },
      () => Promise.reject(new Error()),
      (store) => createSchoolLocally(store, { nom: 'A', annee_scolaire: '2026-2027' }),
    );
  // Requests that only acknowledge are left out, as they would blur the count.
  const sendings = () => backend.requests.filter((request) => bodyOf(request).operations.length > 0).length;
  engine.start();
  await expect.poll(() => engine.status.value?.state).toBe('aJour');
  await engine.requestSync(); // with the run that the start has asked for
  await edit();
  // The second edit replaces the timer of the first, so the 400 ms count from the second: nothing
  // at 300 + 399, one sending at 300 + 400.
  await clock.advance(300);
  await edit();
  await clock.advance(399);
  expect(sendings()).toBe(0);
  await clock.advance(1);
  expect(sendings()).toBe(1);

  backend.reachable = false;
  await edit();
  await clock.advance(400);
  expect(summary(engine)).toBe('Pas de connexion au serveur. Vos modifications restent enregistrées sur ce téléphone.');
  backend.reachable = true;
  // The first trigger sends the edit made offline, whose own timer has already run out. Later
  // edits are followed by advance(0), which stays short of their 400 ms, so each sending comes
  // from the trigger: 2, 3, then 4 in all.
  for (const [index, trigger] of [
    () => clock.advance(120_000),
    async () => connection.tell(true),
    async () => resumed.tell(),
  ].entries()) {
    await trigger();
    await clock.advance(0);
    expect(sendings()).toBe(2 + index);
    await edit();
    await clock.advance(0);
  }
  engine.stop();
});

/**
 * An Error is thrown and ends as "impossible"; the other answers are refusals and end as
 * "suspendue". The code, if there is one, follows the message in brackets.
 */
const stopped: [string, object | Error, Partial<SyncStatus>][] = [
  [
    'unknown device',
    { code: 'AUTH_JETON_INVALIDE', message: 'Non.' },
    { state: 'suspendue', cause: 'autorisation', message: 'Non. (AUTH_JETON_INVALIDE)' },
  ],
  [
    'old version',
    { code: 'MISE_A_JOUR_REQUISE' },
    { state: 'suspendue', cause: 'miseAJour', message: 'Synchronisation refusee (MISE_A_JOUR_REQUISE)' },
  ],
  ['other device', { code: 'SESSION_AILLEURS' }, { state: 'suspendue', cause: 'sessionAilleurs' }],
  ['signed out', { code: 'COMPTE_DECONNECTE' }, { state: 'suspendue', cause: 'deconnecte' }],
  ['old backend', { message: 'Route inconnue : POST' }, { state: 'suspendue', cause: 'serveurNonAJour' }],
  [
    'no reason',
    { status: 'ERREUR' },
    { state: 'suspendue', cause: 'indisponible', message: 'Synchronisation refusee' },
  ],
  ['a page', new Error('html'), { state: 'impossible', cause: 'indisponible' }],
];
test.each(stopped)('a run stopped by %s says why and keeps the queue', async (_, answer, status) => {
  const { engine, add } = await openEngine(() => {
    if (answer instanceof Error) throw answer;
    return answer;
  });
  await add(2);
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ ...status, pendingCount: 2, blockedCount: 0, justSent: false });
});

test('a store that fails under way leaves no "en cours" behind', async () => {
  const { engine, store, add, backend } = await openEngine();
  await add(1);
  // The rename is started but not awaited, so the answer still returns and the failure comes while
  // its results are being stored. That is after "enCours" was published, and the operation stays
  // queued.
  backend.answer = (request) => {
    void store.db.execute('ALTER TABLE acquittements RENAME TO perdus');
    return results(request);
  };
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ state: 'impossible', cause: 'indisponible', pendingCount: 1 });
});

test('a full phone is called full, and sends once there is room', async () => {
  const { engine, store, add } = await openEngine((request) =>
    results(request, 'APPLIQUEE', { valeur: { nom: 'E'.repeat(100_000) } }),
  );
  await add(1);
  // SQLite does not shrink the limit below the present size, so the file merely cannot grow. The
  // 100,000 letters of valeur then find no room, and the edit stays queued for the next run.
  await store.db.execute('PRAGMA max_page_count = 1');
  await engine.requestSync();
  expect(summary(engine)).toMatch(/^La mémoire du téléphone est pleine/);
  await store.db.execute('PRAGMA max_page_count = 100000');
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ state: 'aJour', pendingCount: 0 });
});

test('what an older identity left is told, never sent, and never called saved', async () => {
  const { engine, databases, backend, clock } = await openEngine();
  const old: MainStore = await openMainStore(databases, 'ANDROID-ancien', { clock, random: seededRandom(9) });
  for (const nom of ['A', 'B', 'C']) await createSchoolLocally(old, { nom, annee_scolaire: '2026-2027' });
  const around = { clock, random: seededRandom(9) };
  const records = await openRecordStore(databases, kindergarten, 'ANDROID-ancien', around);
  const journal = { type: 'journal', school_id: 'S', classroom_id: 'C', donnees: {} };
  await records.edit((edits) => edits.createRecord(journal));
  // A database without tables must not spoil the count: if counting failed, the engine would fall
  // back to 0 instead of 3 schools + 1 journal = 4.
  const broken = await databases.open('classes_illisible.db');
  await broken.close();
  expect(await databases.list()).toContain(await mainStoreFileName('ANDROID-ancien'));
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ state: 'aJour', pendingCount: 0, orphanCount: 4 });
  expect(summary(engine)).toBe("4 modifications d'une ancienne identité de l'appareil n'ont pas été envoyées");

  // The open store still belongs to the former identity. The run compares the two before it picks
  // a batch, so it stops without a request.
  backend.identity = 'ANDROID-nouveau';
  await engine.requestSync();
  expect(engine.status.value).toMatchObject({ state: 'suspendue', cause: 'ancienneIdentite' });
  expect(backend.requests).toEqual([]);
});
