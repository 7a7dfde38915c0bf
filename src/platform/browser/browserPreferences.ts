import { mirroredPreferences, type PreferenceValue } from '../mirroredPreferences';
import type { Preferences } from '../platform';
import { keptDatabase } from './keptDatabase';
import type { SecondCopy } from './secondCopy';

/**
 * Rejects where what is stored cannot be read: to start without it would write over a teacher's choices. They are read
 * once `mayRead` has ended, and opened meanwhile.
 */
export async function openPreferences(mayRead: Promise<unknown>, copy: SecondCopy): Promise<Preferences> {
  const database = keptDatabase('preferences');
  const beginChange = async () => (await database()).transaction('values', 'readwrite', { durability: 'strict' });
  // A change waits until the disk has it, so what is written in one go shares one.
  let next: ReturnType<typeof beginChange> | undefined;
  const sharedChange = () => (next ??= beginChange().finally(() => (next = undefined)));
  await Promise.all([mayRead, database()]);
  const { store } = (await database()).transaction('values');
  const [keys, values] = await Promise.all([store.getAllKeys(), store.getAll() as Promise<PreferenceValue[]>]);
  const stored = keys.map((key, index) => [key as string, values[index]!] as const);
  const lost = await copy.lost(stored);
  if (lost.length > 0) {
    const change = await beginChange();
    await Promise.all([...lost.map(([key, value]) => change.store.put(value, key)), change.done]);
  }
  return mirroredPreferences(
    [...stored, ...lost],
    // the browser ends changes of one store in the order in which they began
    async (key, value) => {
      copy.markOld();
      const change = await sharedChange();
      await Promise.all([value === undefined ? change.store.delete(key) : change.store.put(value, key), change.done]);
    },
  );
}
