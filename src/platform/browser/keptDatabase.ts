import { openDB, type IDBPDatabase } from 'idb';

/** One IndexedDB database with one store, `values`. Opened at the first call, and again after the browser has dropped it. */
export function keptDatabase(name: string): () => Promise<IDBPDatabase> {
  let opened: Promise<IDBPDatabase> | undefined;
  const forget = () => (opened = undefined);
  return () =>
    (opened ??= openDB(name, 1, {
      upgrade: (fresh) => void fresh.createObjectStore('values'),
      terminated: forget,
    }).catch((error: unknown) => {
      forget();
      throw error;
    }));
}
