/*
 * Checks on databases in memory that texts survive a restart, and that only a write makes the
 * file.
 */
import { expect, test } from 'vitest';
import { memoryDatabases } from './memoryDatabases';
import { storedTexts } from './storedTexts';

test('texts outlive the application; looking for one makes no database', async () => {
  const databases = memoryDatabases();
  const texts = storedTexts(databases);
  expect([await texts.read('a'), await texts.keys('')]).toEqual([undefined, []]);
  await texts.delete('a');
  expect(await databases.list()).toEqual([]);

  // Writes started together share one opening, so the table is created once.
  await Promise.all(['b|é', 'a', 'b|1', 'bc'].map((key) => texts.write(key, `text of ${key}`)));
  await texts.write('b|1', 'newer');
  await texts.delete('a');
  const again = storedTexts(databases.restart());
  expect([await again.read('b|1'), await again.read('a')]).toEqual(['newer', undefined]);
  // Keys come in byte order: `c` precedes `|`, so `bc` falls outside the prefix `b|`.
  expect([await again.keys('b|'), await again.keys('')]).toEqual([
    ['b|1', 'b|é'],
    ['bc', 'b|1', 'b|é'],
  ]);
});
