import { mirroredPreferences, type PreferenceValue } from '../mirroredPreferences';
import type { Preferences } from '../platform';
import { keptDatabase } from './keptDatabase';

/**
 * Rejects where what is stored cannot be read: to start without it would write over a teacher's choices. They are read
 * once `mayRead` has ended, and opened meanwhile.
 */
export async function openPreferences(mayRead: Promise<unknown>): Promise<Preferences> {
  const database = keptDatabase('preferences', 'values');
  await Promise.all([mayRead, database()]);
  const { store } = (await database()).transaction('values');
  const [keys, values] = await Promise.all([store.getAllKeys(), store.getAll() as Promise<PreferenceValue[]>]);
  return mirroredPreferences(
    keys.map((key, index) => [key as string, values[index]!] as const),
    // the browser ends changes of one store in the order in which they began
    async (key, value) => {
      const change = (await database()).transaction('values', 'readwrite', { durability: 'strict' });
      await Promise.all([value === undefined ? change.store.delete(key) : change.store.put(value, key), change.done]);
    },
  );
}
