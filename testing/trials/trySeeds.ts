import { readFileSync, writeFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';

// `npm run trials` tries many new seeds, with more steps each; one that fails is kept as a case for every later run.
const long = process.env['npm_lifecycle_event'] === 'trials';

/** Each test is one trial; `file` keeps the cases beside the trials. */
export function trySeeds(file: string, seeds: number, run: (seed: number, steps: number) => Promise<void>): void {
  const cases = new URL(file, import.meta.url);
  const from = long ? Date.now() % 1_000_000_000 : 0;
  const steps = long ? 300 : 100;
  const kept = JSON.parse(readFileSync(cases, 'utf8')) as [seed: number, steps: number][];
  const fresh = Array.from({ length: long ? seeds * 10 : seeds }, (_, index): [number, number] => [
    from + index,
    steps,
  ]);

  beforeAll(() => void vi.spyOn(console, 'info').mockReturnValue());
  test.each([...kept, ...fresh])('seed %i, %i steps', { timeout: 120_000 }, async (seed, length) => {
    const failure: unknown = await run(seed, length).catch((error: unknown) => error);
    const known = kept.some(([each]) => each === seed);
    if (long && failure && !known) {
      kept.push([seed, length]);
      writeFileSync(cases, `${JSON.stringify(kept)}\n`);
    }
    expect(failure).toBeUndefined();
  });
}
