import { apiPath } from '../../api/apiPath';
import { isWithin } from '../../core/clock';
import type { JsonObject } from '../../api/exchange';
import { UnreadableAnswerError } from '../../core/errors';
import { withTimeLimit } from '../../core/timeLimit';
import type { Platform } from '../../platform/platform';
import { isJsonMap, type JsonMap } from '../json';
import { forgetMissingOfGone, saveClassMarks, saveSchoolList, saveSchoolSnapshot } from '../mainStore/downloads';
import { layOver, layOverSchools, ownRows } from '../mainStore/layOver';
import { hasPendingCreation } from '../mainStore/queue';
import {
  readSchoolList,
  readSchoolsWithDetails,
  readStoredClassMarks,
  readStoreSnapshot,
  type SchoolWithDetails,
  type StoredClassMarks,
} from '../mainStore/reading';
import type { SchoolRecord, SchoolTree } from '../records';
import type { ApiClient, LoadResult, ReadThrough } from './apiClient';

interface DataOfApp {
  readonly api: ApiClient;
  readonly platform: Pick<Platform, 'clock' | 'network'>;
}

/** The teacher's schools as the backend lists them. */
export async function fetchSchools(client: ApiClient): Promise<SchoolRecord[]> {
  const path = apiPath`/schools?device_id=${await client.around.identity()}`;
  const { ecoles } = await client.get(path, 'Le chargement des écoles a échoué. Réessayez dans quelques minutes.');
  if (!Array.isArray(ecoles) || !ecoles.every(isJsonMap)) throw new UnreadableAnswerError('ecoles is not a list');
  return ecoles as SchoolRecord[];
}

/** One school with its classes and their pupils, as the backend sends it. */
export async function fetchSchool(client: ApiClient, schoolId: string): Promise<SchoolTree> {
  const { ecole } = await client.get(
    apiPath`/schools/${schoolId}?device_id=${await client.around.identity()}`,
    'Cette école est introuvable : elle a peut-être été supprimée.',
  );
  if (!isJsonMap(ecole)) throw new UnreadableAnswerError('ecole is missing');
  return ecole as SchoolTree;
}

/** The list of schools alone. */
export const listSchools = (client: ApiClient): Promise<LoadResult<SchoolRecord[]>> =>
  client.readThrough<SchoolRecord[]>({
    fetch: () => fetchSchools(client),
    save: saveSchoolList,
    async readLocal(store) {
      const [list, date] = [await readSchoolList(store), await store.lastSyncOf('ecoles')];
      return list.length > 0 || date ? [list, date] : undefined;
    },
    reread: readSchoolList,
    layOver: async (store, list, begun) => layOver(list, (await ownRows(store, begun)).schools, 'school_id'),
  });

/**
 * The same without waiting for the network, for whoever is about to add a school: the backend is only asked where the
 * phone has never heard of any, and not for long.
 */
export async function knownSchools(client: ApiClient): Promise<SchoolRecord[]> {
  const store = await client.getMainStore();
  const known = store ? await readSchoolList(store) : [];
  if (known.length > 0 || (await store?.lastSyncOf('ecoles'))) return known;
  const asked = withTimeLimit(client.around.clock, 5, () => listSchools(client));
  return asked.then(
    ({ value }) => value,
    () => [],
  );
}

/** Every school with its classes and pupils. */
export const loadSchools = (client: ApiClient): Promise<LoadResult<SchoolWithDetails[]>> =>
  client.readThrough<SchoolWithDetails[]>({
    async fetch() {
      const list = await fetchSchools(client);
      return Promise.all(list.map(async (school) => [school, await fetchSchool(client, school.school_id)] as const));
    },
    async save(store, pairs, begun) {
      await saveSchoolList(
        store,
        pairs.map(([school]) => school),
        begun,
      );
      for (const [, tree] of pairs) await saveSchoolSnapshot(store, tree, begun);
      await forgetMissingOfGone(store, begun);
    },
    readLocal: readSchoolsWithDetails,
    reread: async (store) => (await readSchoolsWithDetails(store))?.[0],
    layOver: layOverSchools,
  });

export async function loadSchool(client: ApiClient, schoolId: string): Promise<LoadResult<SchoolTree>> {
  const store = await client.getMainStore();
  return client.readThrough<SchoolTree>({
    offlineOnly: store !== undefined && (await hasPendingCreation(store, { schoolId })),
    fetch: () => fetchSchool(client, schoolId),
    save: saveSchoolSnapshot,
    async readLocal(open) {
      const tree = await readStoreSnapshot(open, schoolId);
      return tree && [tree, await open.lastSyncOf(`ecole:${schoolId}`)];
    },
    reread: (open) => readStoreSnapshot(open, schoolId),
    layOver: async (open, tree, begun) => (await layOverSchools(open, [[tree, tree]], begun))[0]?.[1] ?? tree,
  });
}

/**
 * Whether the school, or the list with every school, came some minutes ago, with classes and pupils. Whoever only opens a
 * screen does not ask for them again then: data are paid for, and the store is busy with them for a while.
 */
export async function hasRecentSchools({ api, platform }: DataOfApp, schoolId?: string): Promise<boolean> {
  if (!platform.network.connected) return false; // the screen says so
  if (schoolId !== undefined) return cameWithin(api, 300_000, 'SELECT ?4', [`ecole:${schoolId}`]);
  const each = "SELECT 'ecole:' || school_id FROM ecoles WHERE retire = 0 AND etat_local != 'nouveau'";
  return cameWithin(api, 300_000, `SELECT 'ecoles' UNION ALL ${each}`);
}

/**
 * Whether all these scopes were downloaded less than this ago. Other phones change something only once they have taken the
 * account: what came before it was taken back is old, whatever its age.
 */
async function cameWithin(client: ApiClient, within: number, scopes: string, params: string[] = []): Promise<boolean> {
  const store = await client.getMainStore();
  if (!store || store.missing.has(params[0] ?? 'ecole')) return false;
  const after = (milliseconds: number) => new Date(client.around.clock.now().getTime() + milliseconds).toISOString();
  const taken = client.around.preferences.getText(takenKey) ?? '';
  // what lies further ahead was noted while the phone had a wrong date
  const isKnown = taken < after(3_600_000);
  const older = await store.db.query(
    `${scopes} EXCEPT SELECT portee FROM synchronisations WHERE derniere_reussite <= ?2
       AND derniere_reussite > MAX(?1, ?3)`,
    [after(-within), after(0), isKnown ? taken : '', ...params],
  );
  return older.length === 0;
}

/** A preference: there is room for it on a full phone too. */
const takenKey = 'compte_repris_le';

/**
 * Whatever came before is old from now on: another phone has had the account. `minutes`: for so long another one may join
 * it, and bring its classes at any moment.
 */
export async function distrustCopies(client: ApiClient, minutes = 0): Promise<void> {
  client.marksAskedAt.clear();
  const { clock, preferences } = client.around;
  const from = (later: number) => new Date(clock.now().getTime() + later * 60_000).toISOString();
  const known = preferences.getText(takenKey) ?? '';
  if (known < from(minutes) || known >= from(60)) await preferences.setText(takenKey, from(minutes));
}

/**
 * Asks for a change that the backend makes alone. Where the application is closed before the answer, it asks for everything
 * once it is open again, instead of showing what it knew.
 */
export async function changeThere(client: ApiClient, ...request: Parameters<ApiClient['post']>): Promise<JsonObject> {
  await distrustCopies(client);
  return client.post(...request);
}

/** Brings the marks and appreciations of a class and year up to date. */
export async function refreshClassMarks(
  client: ApiClient,
  schoolId: string,
  classId: string,
  year: string,
): Promise<LoadResult<StoredClassMarks>> {
  client.marksAskedAt.set(`${classId}|${year}`, client.around.clock.now().getTime());
  return client.readThrough(await classMarks(client, schoolId, classId, year));
}

/** The same in the background, at most twice a minute; the next one mends what fails. Tells whether new ones came. */
export async function refreshClassMarksThrottled(
  client: ApiClient,
  schoolId: string,
  classId: string,
  year: string,
): Promise<boolean> {
  const askedAt = client.marksAskedAt.get(`${classId}|${year}`) ?? -Infinity;
  if (isWithin(30_000, askedAt, client.around.clock) || !(await client.getMainStore())) return false;
  return refreshClassMarks(client, schoolId, classId, year).then(
    ({ fromLocalCopy }) => !fromLocalCopy,
    () => false,
  );
}

/** Whether the phone has the marks of a class and year, received less than this ago. */
export async function hasReceivedMarks(
  client: ApiClient,
  classId: string,
  year: string,
  within?: number,
): Promise<boolean> {
  const scope = `notes:${classId}|${year}`;
  if (within !== undefined) return cameWithin(client, within, 'SELECT ?4', [scope]);
  return (await (await client.getMainStore())?.lastSyncOf(scope)) !== undefined;
}

/** They came some minutes ago: thousands of marks that come again and again cost data, and hold up the store. */
export const hasRecentMarks = (client: ApiClient, classId: string, year: string): Promise<boolean> =>
  hasReceivedMarks(client, classId, year, 600_000);

/** The marks and appreciations of a class and year, as the backend has them. */
export const fetchClassMarks = async (client: ApiClient, schoolId: string, classId: string, year: string) =>
  (await client.get(
    apiPath`/classes/${classId}/notes?school_id=${schoolId}&annee_scolaire=${year}`,
    "Le chargement des notes n'a pas abouti. Réessayez ; vérifiez votre connexion si le problème continue.",
  )) as JsonMap & StoredClassMarks;

async function classMarks(
  client: ApiClient,
  schoolId: string,
  classId: string,
  year: string,
): Promise<ReadThrough<StoredClassMarks>> {
  const store = await client.getMainStore();
  return {
    offlineOnly: store !== undefined && (await hasPendingCreation(store, { schoolId, classId })),
    fetch: () => fetchClassMarks(client, schoolId, classId, year),
    async save(open, answer, begun) {
      await saveClassMarks(open, classId, year, { ...answer }, begun);
      client.marksChanged.tell({ why: 'received', classId });
    },
    readLocal: (open) => readStoredClassMarks(open, classId, year),
  };
}
