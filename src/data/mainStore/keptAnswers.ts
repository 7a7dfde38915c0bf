import { readJsonMap, type JsonMap } from '../json';
import { dateOf, type MainStore } from './mainStore';
import type { StoredCopy } from './reading';
import { hasPendingOperationFor, keyOf } from './queue';

/**
 * Answers of the backend kept for offline display. A key is made of fields joined by "|": the kind of answer, then the
 * class, then what else tells it apart. One that is stale, because marks have changed since, is marked so.
 */
export async function cachedAnswer<T extends object = JsonMap>(
  store: MainStore,
  key: string,
): Promise<StoredCopy<T> | undefined> {
  const [row] = await store.db.query<{ donnees: string; recu_le: string }>(
    'SELECT donnees, recu_le FROM reponses_serveur WHERE cle = ?',
    [key],
  );
  const date = dateOf(row?.recu_le);
  const answer = readJsonMap(row?.donnees) as T | undefined;
  return answer && date && [answer, date];
}

/** `begun`: what `beginDownload` gave before the answer was asked for. */
export async function storeCachedAnswer(store: MainStore, key: string, answer: object, begun: number): Promise<void> {
  const classId = key.split('|')[1];
  await store.db.transaction(async (tx) => {
    await tx.execute('INSERT OR REPLACE INTO reponses_serveur (cle, donnees, recu_le) VALUES (?, ?, ?)', [
      key,
      JSON.stringify(answer),
      store.now(),
    ]);
    // a pupil's transcript, an evaluation, a year: what is opened grows without end
    await tx.batch([
      [`DELETE FROM meta WHERE cle IN (SELECT ? || cle FROM reponses_serveur WHERE ${isOld})`, [staleMark('')]],
      [`DELETE FROM reponses_serveur WHERE ${isOld}`],
    ]);
    const stale =
      classId !== undefined &&
      (store.settledSince(keyOf.results(classId), begun) || (await hasPendingOperationFor(tx, { classId })));
    if (stale) await tx.execute("INSERT OR REPLACE INTO meta (cle, valeur) VALUES (?, '1')", [staleMark(key)]);
    else await tx.execute('DELETE FROM meta WHERE cle = ?', [staleMark(key)]);
  });
}

/** Whether the kept answer predates changes of its class. */
export async function isCalculationInvalid(store: MainStore, key: string): Promise<boolean> {
  const rows = await store.db.query('SELECT 1 FROM meta WHERE cle = ?', [staleMark(key)]);
  return rows.length > 0;
}

const keptAtMost = 400;
/** Those that were stored last stay. A replaced answer is a new row. */
const isOld = `rowid IN (SELECT rowid FROM reponses_serveur ORDER BY rowid DESC LIMIT -1 OFFSET ${keptAtMost})`;

const staleMark = (key: string) => `calcul_invalide:${key}`;
