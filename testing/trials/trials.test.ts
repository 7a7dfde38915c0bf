// @vitest-environment node
import { writeFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import keptCases from './keptCases.json';
import { runTrial } from './trial';

// `npm run trials` tries many new seeds, with more steps each; one that fails is kept as a case for every later run.
const long = process.env['npm_lifecycle_event'] === 'trials';
const from = long ? Date.now() % 1_000_000_000 : 0;
const [count, steps] = long ? [500, 300] : [50, 100];
const kept = keptCases as [seed: number, steps: number][];
const fresh = Array.from({ length: count }, (_, index): [number, number] => [from + index, steps]);

beforeAll(() => void vi.spyOn(console, 'info').mockReturnValue());

test.each([...kept, ...fresh])('seed %i, %i steps', { timeout: 120_000 }, async (seed, length) => {
  const failure: unknown = await runTrial(seed, length).catch((error: unknown) => error);
  const known = kept.some(([each]) => each === seed);
  if (long && failure && !known) {
    kept.push([seed, length]);
    writeFileSync(new URL('keptCases.json', import.meta.url), `${JSON.stringify(kept)}\n`);
  }
  expect(failure).toBeUndefined();
});
