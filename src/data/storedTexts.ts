import { inTurn } from '../core/inTurn';
import type { StoredTexts } from '../platform/texts';
import type { SqlDatabase, SqlDatabases } from './sql';

const file = 'textes.db';

/** A row takes one flush to the phone's storage; a file would take several steps, and an empty battery may end it between. */
export function storedTexts(databases: SqlDatabases): StoredTexts {
  let opened: SqlDatabase | undefined;
  const alone = inTurn();
  /** Made by the first text; until then there is nothing to read, which a full phone must be able to tell. */
  const open = async (toWrite: boolean) => {
    if (!toWrite && !(await databases.list()).includes(file)) return undefined;
    const db = await databases.open(file);
    try {
      const [table] = await db.query("SELECT 1 FROM sqlite_master WHERE name = 'textes'");
      if (!table && toWrite) await db.execute('CREATE TABLE textes (cle TEXT PRIMARY KEY, texte TEXT NOT NULL)');
      if (table || toWrite) return db;
    } catch (failure) {
      await db.close().catch(() => {});
      throw failure;
    }
    await db.close();
    return undefined;
  };
  const database = (toWrite = false) => alone(async () => (opened ??= await open(toWrite)));
  const query = async <T>(sql: string, params: string[]) => (await (await database())?.query<T>(sql, params)) ?? [];
  return {
    async read(key) {
      const [row] = await query<{ texte: string }>('SELECT texte FROM textes WHERE cle = ?', [key]);
      return row?.texte;
    },
    async write(key, text) {
      await (await database(true))!.execute('INSERT OR REPLACE INTO textes (cle, texte) VALUES (?, ?)', [key, text]);
    },
    async delete(key) {
      await query('DELETE FROM textes WHERE cle = ?', [key]);
    },
    async keys(prefix) {
      const after = 'SELECT cle FROM textes WHERE cle >= ?1 AND cle < ?1 || char(1114111)';
      return (await query<{ cle: string }>(after, [prefix])).map(({ cle }) => cle);
    },
  };
}
