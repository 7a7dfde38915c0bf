// Runs in the page, see fullStore.test.ts.
import { systemClock } from '../src/core/clock';
import { systemRandom } from '../src/core/random';
import { StorageHealth } from '../src/core/storageHealth';
import { ApiClient } from '../src/data/client/apiClient';
import { openDatabases } from '../src/data/browserDatabases';
import { readSchoolList } from '../src/data/mainStore/reading';
import { createSchoolLocally } from '../src/data/mainStore/schoolEdits';
import { mirroredPreferences } from '../src/platform/mirroredPreferences';

/**
 * Shared with the client, which notes its storage troubles here; storageReport reads them from the
 * same object.
 */
const health = new StorageHealth(systemClock);
/**
 * Stands in for each request and for the online half of an edit, so that what is saved can only
 * have gone to the store.
 */
const offline = () => Promise.reject(new Error('no requests here'));
const client = new ApiClient({
  requests: { getJson: offline, postJson: offline } as never,
  probe: { isBackendReachable: () => Promise.resolve(false), forgetBackendProbe: () => {} },
  health,
  identity: () => Promise.resolve('ANDROID-journey'),
  databases: openDatabases(),
  preferences: mirroredPreferences([], () => Promise.resolve()),
  clock: systemClock,
  random: systemRandom,
});

/** What the teacher is told of each of these edits. */
export async function addSchools(count: number, size: number): Promise<string[]> {
  const answers: string[] = [];
  for (let index = 0; index < count; index++) {
    // Each "é" takes two bytes in UTF-8, so a size of 1000 adds about 2000 bytes to the name.
    const school = { nom: `École ${index} ${'é'.repeat(size)}`, annee_scolaire: '2026-2027' };
    const edit = client.writeLocalFirst({ scope: 'ecoles' }, offline, (store) => createSchoolLocally(store, school));
    // The edits run one after the other, and a refused one gives its message instead of ending the
    // loop. The answers therefore stand in the order of the edits, one for each.
    answers.push(
      await edit.then(
        () => 'saved',
        (failure: Error) => failure.message,
      ),
    );
  }
  return answers;
}

export async function countSchools(): Promise<{ schools: number; operations: unknown; integrity: unknown }> {
  const store = (await client.getMainStore(true))!;
  // Both questions go in one read. The integrity check answers "ok" for a sound file and otherwise
  // a list of faults, of which the first is kept.
  const [[operations], [integrity]] = (await store.db.read([
    ['SELECT COUNT(*) AS count FROM operations'],
    ['PRAGMA integrity_check'],
  ])) as [[{ count: number }], [{ integrity_check: string }]];
  return {
    schools: (await readSchoolList(store)).length,
    operations: operations.count,
    integrity: integrity.integrity_check,
  };
}

/** Closes the store, and tells where the root of its queue lies. */
export async function closeStore(): Promise<{ root: number; size: number }> {
  const { db } = (await client.getMainStore(true))!;
  // Root and page size are asked for before closing, because damageQueue works on the bare file
  // and has no database to ask.
  const [queue] = await db.query<{ rootpage: number }>("SELECT rootpage FROM sqlite_master WHERE name = 'operations'");
  const [page] = await db.query<{ page_size: number }>('PRAGMA page_size');
  await db.close();
  return { root: queue!.rootpage, size: page!.page_size };
}

/** Empties the last page of the queue, as a power cut may, while no worker has the files. */
export async function damageQueue({ root, size }: { root: number; size: number }): Promise<void> {
  const storage = await navigator.storage.getDirectory();
  const pool = await (await storage.getDirectoryHandle('databases')).getDirectoryHandle('.opaque');
  for await (const handle of pool.values()) {
    if (handle.kind !== 'file') continue;
    const file = await handle.getFile();
    // The pool gives its files names that say nothing, so the right one is known by the path at
    // its start, which ends with a zero byte.
    if (!/^\/classes_[^\0]*\.db\0/.test(await file.slice(0, 512).text())) continue;
    const head = 4096; // what the pool notes of the file
    // SQLite counts its pages from 1. With pages of 4096 bytes, page 3 begins at 4096 + 2 × 4096 =
    // 12288.
    const place = (page: number) => head + (page - 1) * size;
    const view = new DataView(await file.arrayBuffer());
    // Without keepExistingData the file would start out empty, and everything but the written page
    // would be lost.
    const target = await handle.createWritable({ keepExistingData: true });
    // In an inner page of an SQLite tree, the four bytes at offset 8 name its last child. The
    // queue must therefore be too long for one page, else the root has no children and these bytes
    // mean something else.
    await target.write({ type: 'write', position: place(view.getUint32(place(root) + 8)), data: new Uint8Array(size) });
    await target.close();
  }
}

export const storageReport = (): string | undefined => health.storageHealthHeader;
