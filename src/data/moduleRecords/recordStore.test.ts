/*
 * Runs the record store against databases in memory, with a simulated clock and seeded random
 * numbers, from opening a file through editing to choosing what to send. Changes go through
 * `store.edit`, which writes records and their operations in one transaction; `take` then chooses
 * a batch, and the tests read the operations table to see what became of the queue. The order of
 * calls matters: an edit before `take` has another effect on the queue than one after it.
 */
import { expect, test } from 'vitest';
import { identity } from '../../../testing/openStore';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { identityFileTag } from '../identityDatabases';
import { memoryDatabases } from '../memoryDatabases';
import { remediation } from './modules';
import type { QueuedOperation } from './operations';
import type { NewRecord } from './recordEdits';
import { openRecordStore } from './recordStore';
import { selectSendableOperations } from './sending';

const services = { clock: new SimulatedClock(), random: seededRandom(1) };
/**
 * Without an argument the store starts empty. Passing the same databases again reopens the file
 * that an earlier store left, which the test of old and new files depends on.
 */
const open = (databases = memoryDatabases()) => openRecordStore(databases, remediation, identity, services);
const place = { school_id: 'S', classroom_id: 'C' };
const session: NewRecord = { ...place, type: 'seance', donnees: { statut: 'prevue' } };
const evaluation: NewRecord = { ...place, type: 'evaluation_aser', student_id: 'E', donnees: { niveau_id: '1' } };

/**
 * An operation holds its whole record as JSON in `donnees`, and the record has its own `donnees`
 * inside, hence the two levels down to `statut`.
 */
const queueOf = async ({ db }: Awaited<ReturnType<typeof open>>) =>
  (await db.query<QueuedOperation>('SELECT * FROM operations ORDER BY ordre')).map((operation) => ({
    ...operation,
    statut: (JSON.parse(operation.donnees) as { donnees: { statut: string } }).donnees.statut,
  }));
/**
 * Choosing also writes: a chosen operation counts an attempt in `tentatives`, and an unreadable
 * one becomes `refusee`. Calling this twice is therefore not the same as calling it once.
 */
const take = (store: Awaited<ReturnType<typeof open>>) =>
  selectSendableOperations(
    store,
    Object.keys(remediation.kinds),
    () => Promise.resolve({ classes: [], pupils: [] }),
    100,
  );

test('a file of an earlier application gets the columns that it lacks, one of a newer application is opened', async () => {
  const databases = memoryDatabases();
  const name = `pnapas_${await identityFileTag(identity)}.db`;
  const store = await open(databases);
  const { id } = await store.edit((records) => records.createRecord(session));
  expect(id).toMatch(/^PN-[0-9a-f]{24}$/);
  // The value goes with the column, so the record made above reads `appareil_origine: null` once
  // the column is back.
  await store.db.execute('ALTER TABLE enregistrements DROP COLUMN appareil_origine');
  await store.db.execute('ALTER TABLE acquittements DROP COLUMN classroom_id');
  await store.db.close();

  const mended = await open(databases);
  expect(await mended.getRecord(id)).toMatchObject({ donnees: { statut: 'prevue' }, appareil_origine: null });
  // An insertion names a column for every field of the record, so this one would fail if
  // `appareil_origine` were still lacking.
  await mended.edit((records) => records.createRecord(session));
  await mended.db.execute('PRAGMA user_version = 4');
  await mended.db.close();

  const older = await open(databases);
  expect(await older.listRecordsOfType('seance')).toHaveLength(2);
  expect(await older.db.query("SELECT valeur FROM meta WHERE cle = 'version_superieure_vue'")).toEqual([
    { valeur: '4' },
  ]);
  expect(await databases.list()).toEqual([name]);
});

test('what breaks a rule writes nothing', async () => {
  const store = await open();
  const [known, other] = await store.edit(async (records) => [
    await records.createRecord(evaluation),
    await records.createRecord(session),
  ]);
  const correction = 'une correction doit porter sur le meme type, la meme classe et le meme eleve';
  // Each change is laid over a valid `evaluation`. The first breaks two rules, and its message
  // shows that the type is checked before the school.
  const refused: [Partial<NewRecord>, string][] = [
    [{ type: 'remarque', school_id: '' }, 'type inconnu : remarque'],
    [{ classroom_id: '' }, 'ecole et classe obligatoires'],
    [{ student_id: '' }, 'eleve obligatoire'],
    [{ remplace_id: 'PN-1' }, 'enregistrement remplace inconnu'],
    [{ remplace_id: known!.id, student_id: 'F' }, correction],
    [{ remplace_id: other!.id }, correction],
  ];
  for (const [change, message] of refused)
    await expect(store.edit((records) => records.createRecord({ ...evaluation, ...change }))).rejects.toThrow(message);
  await expect(store.edit((records) => records.updateRecord(known!.id, {}))).rejects.toThrow(/ne se modifie pas/);
  await expect(store.edit((records) => records.updateRecord('PN-1', {}))).rejects.toThrow('enregistrement inconnu');
  // The withdrawal succeeds inside the transaction; then the second insertion meets an id that
  // exists and takes the withdrawal down with it.
  await expect(
    store.edit(async (records) => {
      await records.updateRecord(other!.id, {}, true);
      await records.createRecord({ ...session, id: known!.id });
    }),
  ).rejects.toThrow(/UNIQUE/);
  expect(await store.countOperations()).toEqual({ pending: 2, problems: 0 });
  // The count of operations could not show a withdrawal that stayed, because an edit of an unsent
  // record goes into its waiting `creer`. This list leaves out withdrawn records, so it would hold
  // 1 instead of 2.
  expect(await store.listClassRecords('C')).toHaveLength(2);
  expect(await store.listClassRecords('C', 'evaluation_aser', 'E')).toHaveLength(1);
});

test('an operation takes later edits until it leaves; then they follow it', async () => {
  const store = await open();
  const { id } = await store.edit((records) => records.createRecord(session));
  const change = (statut: string) => store.edit((records) => records.updateRecord(id, { statut }));
  await change('effectuee');
  // an edit that comes while the batch is chosen is not lost between the two
  const [{ operations }] = await Promise.all([take(store), change('non_realisee')]);
  expect(operations).toMatchObject([{ type: 'creer', enregistrement: { donnees: { statut: 'effectuee' } } }]);
  // `non_realisee` came too late for the batch and became a `modifier` behind the `creer`. That
  // one has not left, so it takes `reportee` too: two operations remain after four writes.
  await change('reportee');
  expect(await queueOf(store)).toMatchObject([
    { type: 'creer', statut: 'effectuee', tentatives: 1, apres_op: null },
    { type: 'modifier', statut: 'reportee', tentatives: 0, apres_op: operations[0]!['op_id'], version_attendue: null },
  ]);
  // Two are queued, but the `modifier` names the unanswered `creer` in `apres_op` and has to wait
  // for it.
  expect((await take(store)).operations).toHaveLength(1);
});

test('a damaged operation names itself and stops no other; saving the record again sends it', async () => {
  const store = await open();
  const [{ id }] = await store.edit(async (records) => [
    await records.createRecord(session),
    await records.createRecord(session),
  ]);
  // Cuts the JSON of the first record's operation short, so that it can't be parsed; the record
  // itself stays whole.
  await store.db.execute("UPDATE operations SET donnees = '{\"id' WHERE ordre = 1");
  expect((await take(store)).operations).toHaveLength(1);
  expect(await store.db.query("SELECT ordre, message FROM operations WHERE etat = 'refusee'")).toEqual([
    { ordre: 1, message: expect.stringContaining('illisible') as string },
  ]);
  await store.edit((records) => records.updateRecord(id, { statut: 'effectuee' }));
  // The new edit rewrites the refused operation from the record, and it keeps its place at the
  // head. The empty object stands for the other record, offered again because no result has
  // settled it; the match also demands exactly two.
  expect((await take(store)).operations).toMatchObject([
    { enregistrement: { id, donnees: { statut: 'effectuee' } } },
    {},
  ]);
});
