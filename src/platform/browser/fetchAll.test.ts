/*
 * Runs `fetchAll` over twenty numbered files with a pretended network, and records what was asked
 * for, what was kept and how many requests were open at once. `fetchOver` turns the outcome into a
 * value, so that each test can look at the failure and the counts together.
 */
import { expect, test } from 'vitest';
import { fetchAll } from './fetchAll';

const files = Array.from({ length: 20 }, (_, number) => number);
const lost = () => new TypeError('Failed to fetch');
const brokenOff = () => new DOMException('Cache.put() encountered a network error', 'NetworkError');

/**
 * Each answer takes a while; `fails` tells what becomes of a request for that file, by how often it was asked for. One that
 * is `silent` is never answered.
 */
async function fetchOver(fails: (file: number, time: number) => Error | 'silent' | undefined) {
  const asked: number[] = [];
  const kept: number[] = [];
  let [open, most] = [0, 0];
  const failure = await fetchAll(files, async (file, ended) => {
    asked.push(file);
    most = Math.max(most, ++open);
    // Zero to two turns, so that answers overtake one another.
    for (let turn = 0; turn < file % 3; turn++) await Promise.resolve();
    const failed = fails(file, asked.filter((one) => one === file).length);
    // Only the abort wakes this one. It then throws too, but a second abort does not change the
    // reason of the first.
    if (failed === 'silent') await new Promise((end) => ended.addEventListener('abort', end));
    open--;
    if (failed) throw failed;
    kept.push(file);
  }).catch((error: unknown) => error);
  return { asked, kept, failure, open, most };
}

// Files 0, 3 and so on to 18 are lost twice, first as a `TypeError`, then as a `NetworkError`, and
// come at the third time. Their seven second losses may follow one another, which stays below the
// ten that end a try.
test('a third of the requests is lost: every file comes in the end, three at a time, the lost ones after the others', async () => {
  const { asked, kept, failure, most } = await fetchOver((file, time) =>
    file % 3 || time > 2 ? undefined : time === 1 ? lost() : brokenOff(),
  );
  expect(failure).toBeUndefined();
  expect(kept.toSorted((a, b) => a - b)).toEqual(files);
  expect(most).toBe(3);
  expect(asked.slice(0, files.length)).toEqual(files);
});

// The last column bounds the requests. For the first row: five files come, ten losses end the try,
// and two more may be under way, which makes 17.
test.each([
  ['the network is gone', (file: number) => (file < 5 ? undefined : lost()), 17],
  ['a file is not there yet', (file: number) => (file === 5 ? new Error('not there yet') : undefined), 10],
  // what was lost meanwhile is not asked for again
  ['the phone is full', (file: number) => (file === 5 ? new Error('full') : file > 5 ? lost() : undefined), 10],
  [
    'an answer is still to come',
    (file: number) => (file === 5 ? new Error('full') : file === 3 ? 'silent' : undefined),
    10,
  ],
])('the try ends soon where %s, and nobody goes on writing', async (_, fails, atMost) => {
  const { asked, failure, open } = await fetchOver(fails);
  expect(failure).toEqual(fails(5));
  expect(asked.length).toBeLessThanOrEqual(atMost);
  expect(open).toBe(0);
});
