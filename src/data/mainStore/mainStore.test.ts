/*
 * Checks how the main store's file is named, laid out, refused and mended, and how downloads, kept
 * answers and repeated openings behave around it. Tests that look at a file a second time first
 * close the store and then open the same `databases` again, so what they compare has been through
 * the file. Time comes from a simulated clock, which lets the last test step over the waits
 * between tries.
 */
import { expect, test } from 'vitest';
import { identity, openStore } from '../../../testing/openStore';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { openIdentityDatabase, PatientOpening, SharedOpenings } from '../identityDatabases';
import { memoryDatabases } from '../memoryDatabases';
import type { SqlDatabases, SqlExecutor } from '../sql';
import { StoreError } from '../storeErrors';
import { cachedAnswer, storeCachedAnswer } from './keptAnswers';
import { mainStoreFileName, openMainStore } from './mainStore';
import { pendingForClass } from './queue';
import { mainSchema } from './schema';
import { createSchoolLocally } from './schoolEdits';

const services = { clock: new SimulatedClock(), random: seededRandom(1) };
/**
 * Each call makes its own `SharedOpenings`, so two calls never share one store: the second opens
 * the file again. A failed opening comes out of it as a `StoreError`.
 */
const open = (databases: SqlDatabases, owner = identity) =>
  new SharedOpenings((name) => openMainStore(databases, name, services)).open(owner);

/**
 * Reads the number without `openMainStore`, which could itself refuse the file. One that cannot be
 * opened gives undefined instead of an error.
 */
async function versionOf(databases: SqlDatabases, name: string) {
  const db = await databases.open(name, { readOnly: true }).catch(() => undefined);
  const [row] = (await db?.query('PRAGMA user_version')) ?? [];
  await db?.close();
  return row?.['user_version'];
}

test('a first start makes one file, named after the identity without telling it', async () => {
  const { store, databases } = await openStore();
  const name = await mainStoreFileName(identity);
  // The tag is 64 hexadecimal digits, so the identity cannot be read from a listing of the files.
  expect(name).toMatch(/^classes_identite\.[0-9a-f]{64}\.db$/);
  expect(await databases.list()).toEqual([name]);
  expect(await store.db.query('SELECT * FROM meta')).toEqual([{ cle: 'device_id', valeur: identity }]);
  const id = await createSchoolLocally(store, { nom: 'École A', annee_scolaire: '2026-2027' });

  const again = await openMainStore(databases.restart(), identity, services);
  expect(await again.db.query('SELECT school_id, etat_local FROM ecoles')).toEqual([
    { school_id: id, etat_local: 'nouveau' },
  ]);
});

test('a screen reads between the downloads that wait to be stored', async () => {
  const { store } = await openStore();
  const done: string[] = [];
  const download = (scope: string) =>
    store.saveDownload(scope, store.beginDownload(), async (tx) => {
      await tx.query('SELECT 1');
      done.push(scope);
    });
  const downloads = [download('notes:A'), download('notes:B')];
  await store.db.transaction(() => Promise.resolve()); // the first download waits for it
  // Asked for last, when both downloads already wait, the read still comes first: `saveDownload`
  // runs its transactions with `givesWay: true`. The downloads keep their own order.
  const reading = store.lastSyncOf('ecoles').then(() => done.push('read'));
  await Promise.all([...downloads, reading]);
  expect(done).toEqual(['read', 'notes:A', 'notes:B']);
});

test('phones have these tables: whoever changes one makes a new version, and brings the older ones to it', async () => {
  const { store, databases } = await openStore();
  // One row for each table, its column names joined by spaces, so that an added, renamed or
  // dropped column changes the text compared below. SQLite's own tables are left out.
  const tables = await store.db.query<{ name: string; columns: string }>(
    `SELECT tables.name, group_concat(columns.name, ' ') AS columns
     FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
     WHERE tables.type = 'table' AND tables.name NOT LIKE 'sqlite_%' GROUP BY tables.name`,
  );
  await store.db.close();
  expect(await versionOf(databases, store.fileName)).toBe(2);
  expect(Object.fromEntries(tables.map(({ name, columns }) => [name, columns]))).toEqual({
    acquittements: 'op_id le',
    appreciations: 'student_id annee_scolaire classroom_id texte retire recu_le etat_local version_serveur',
    classes: 'classroom_id school_id donnees rang retire recu_le etat_local version_serveur',
    ecoles: 'school_id donnees rang retire recu_le etat_local version_serveur',
    eleves: 'student_id classroom_id school_id donnees rang retire recu_le version_serveur etat_local',
    meta: 'cle valeur',
    notes:
      'student_id annee_scolaire type_evaluation discipline classroom_id donnees retire recu_le version_serveur etat_local',
    operations: 'ordre op_id type cle donnees version_attendue apres_op etat message reponse tentatives cree_le maj_le',
    reponses_serveur: 'cle donnees recu_le',
    synchronisations: 'portee derniere_reussite',
  });
});

test('a long queue is searched by its indexes', async () => {
  const { store } = await openStore();
  // SQLite names the index that it would use in the `detail` of a step. Each statement tried here
  // has a single parameter, hence the one bound value.
  const plan = async (sql: string) => {
    const steps = await store.db.query<{ detail: string }>(`EXPLAIN QUERY PLAN ${sql}`, ['x']);
    return steps.map(({ detail }) => detail).join();
  };
  expect(await plan(pendingForClass)).toContain('idx_operations_classe');
  expect(await plan('UPDATE operations SET apres_op = NULL WHERE apres_op = ?')).toContain('idx_operations_apres');
});

test('a rule or an index that was corrected reaches the phones that have the former one', async () => {
  const { store, databases } = await openStore();
  // Everything in the schema that is no table, such as indexes and triggers, as the SQL that made
  // it. Sorting by name makes two lists comparable whatever the order of creation.
  const rules = async (db: SqlExecutor) =>
    (await db.query("SELECT sql FROM sqlite_master WHERE type != 'table' ORDER BY name")).map(({ sql }) => sql);
  const made = await rules(store.db);
  // The replacements keep the names and differ only in their bodies, so a check that merely asked
  // whether the names exist would find nothing to correct.
  await store.db.batch([
    ['DROP TRIGGER notes_suivent_annee'],
    ['CREATE TRIGGER notes_suivent_annee AFTER DELETE ON classes BEGIN DELETE FROM notes; END'],
    ['DROP INDEX idx_operations_apres'],
    ['CREATE INDEX idx_operations_apres ON operations (message)'],
  ]);
  await store.db.close();
  const { db } = await open(databases);
  expect(await rules(db)).toEqual(made);
  // SQLite raises this number whenever the schema changes. The same number after one more opening
  // shows that rules already right are not dropped and created anew.
  const changes = await db.query('PRAGMA schema_version');
  await db.close();
  expect(await (await open(databases)).db.query('PRAGMA schema_version')).toEqual(changes); // nothing is made again
});

test('only the newest of the kept answers stay', async () => {
  const { store } = await openStore();
  const keep = (name: string) => storeCachedAnswer(store, `releve|C1|${name}`, { name }, store.beginDownload());
  await keep('first');
  await keep('second');
  // The numbers 0 to 397 give 398 names, and the last turn (398 % 398 = 0) writes "0" a second
  // time. With "first" and "second" that makes 400 different names, and "last" is the 401st.
  // "second" was written again just before, so it counts as recent, while "first" is the oldest
  // and has to go.
  for (let number = 0; number < 399; number++) await keep(String(number % 398));
  await keep('second');
  await keep('last');
  const known = async (name: string) => (await cachedAnswer(store, `releve|C1|${name}`)) !== undefined;
  expect([await known('first'), await known('second'), await known('last')]).toEqual([false, true, true]);
});

/**
 * Makes a sound file first, then changes nothing but its version number, so that the refusal can
 * come from that number alone.
 */
const ofVersion = (version: number) => async (databases: SqlDatabases) => {
  const { db } = await open(databases);
  await db.execute(`PRAGMA user_version = ${version}`);
  await db.close();
};
// Each case gives its label, how the file is prepared, the message expected and the version that
// must still be there after the refusal.
test.each<[string, (databases: SqlDatabases, name: string) => Promise<unknown>, RegExp, number]>([
  [
    'another identity',
    async (databases, name) => (await openIdentityDatabase(databases, name, 'ANDROID-2', mainSchema)).db.close(),
    /autre identite d'appareil/,
    2,
  ],
  ['a newer application', ofVersion(3), /autre version/, 3],
  ['a version from which nothing leads to this one', ofVersion(1), /autre version/, 1],
])('a file of %s is refused and stays untouched', async (_, prepare, message, version) => {
  const databases = memoryDatabases();
  const name = await mainStoreFileName(identity);
  await prepare(databases, name);
  // The error is caught as a value so that both its class and its message can be checked.
  const failure: unknown = await open(databases).catch((error: unknown) => error);
  expect(failure).toBeInstanceOf(StoreError);
  expect((failure as Error).message).toMatch(message);
  // A refusal must not leave a fresh file beside the one refused.
  expect(await databases.list()).toEqual([name]);
  expect(await versionOf(databases, name)).toBe(version);
});

test('concurrent callers share one opening, and a failed one is tried again after ten seconds or by force', async () => {
  const clock = new SimulatedClock();
  let tries = 0;
  let works = false;
  const shared = new SharedOpenings(() => {
    tries++;
    return works ? Promise.resolve('store') : Promise.reject(new Error('disk full'));
  });
  // The failure is turned into undefined here, which is what `PatientOpening` has to take as a
  // reason to try again later.
  const opening = new PatientOpening(() => shared.open(identity).catch(() => undefined), clock);
  expect(await Promise.all([opening.get(), opening.get(), shared.open(identity).catch(String)])).toEqual([
    undefined,
    undefined,
    'StoreError: disk full',
  ]);
  expect(tries).toBe(1);
  await clock.advance(9_000);
  // Nine seconds are less than the ten to wait, so the earlier outcome is given again. The array
  // is filled from left to right, so `tries` is read after the call has ended.
  expect([await opening.get(), tries]).toEqual([undefined, 1]);
  expect([await opening.get(true), tries]).toEqual([undefined, 2]);
  works = true;
  // The ten seconds run from the forced try, not from the first one. After the success the second
  // `get` gives the same store without a fourth try.
  await clock.advance(10_000);
  expect([await opening.get(), await opening.get(), tries]).toEqual(['store', 'store', 3]);
});
