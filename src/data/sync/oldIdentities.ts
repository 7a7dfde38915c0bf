import { identityFileTag, ownerOf } from '../identityDatabases';
import type { MainStore } from '../mainStore/mainStore';
import { kindergarten, remediation } from '../moduleRecords/modules';
import type { SqlDatabase, SqlDatabases } from '../sql';

/**
 * File → operations that an older identity of this phone never sent. They are only counted: what was done under one
 * identity never leaves under another.
 */
export async function countOldIdentityOperations(
  databases: SqlDatabases,
  current: MainStore,
): Promise<ReadonlyMap<string, number>> {
  const counts = new Map<string, number>();
  const own = await identityFileTag(current.identity);
  for (const name of await databases.list()) {
    if (!files.test(name) || name === current.fileName || name.includes(own)) continue;
    const count = await countIn(databases, name, current.identity).catch(() => 0); // an unreadable file stops no other
    if (count > 0) counts.set(name, count);
  }
  return counts;
}

const files = new RegExp(`^(classes_|${remediation.filePrefix}|${kindergarten.filePrefix}).*\\.db$`);

async function countIn(databases: SqlDatabases, name: string, identity: string): Promise<number> {
  const db = await databases.open(name, { readOnly: true });
  try {
    return (await ownerOf(db)) === identity ? 0 : await operationsOf(db);
  } finally {
    await db.close();
  }
}

async function operationsOf(db: SqlDatabase): Promise<number> {
  const [table] = await db.query("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = 'operations'");
  if (!table) return 0;
  const [row] = await db.query<{ count: number }>('SELECT COUNT(*) AS count FROM operations');
  return row?.count ?? 0;
}
