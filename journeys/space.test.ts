import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { chromium } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { findChromium } from '../scripts/chromium.mjs';
import { startModuleServer } from './modules';
import type * as edits from './spaceEdits';

const profile = mkdtempSync(path.join(tmpdir(), 'marelune-'));
const { url, stop } = await startModuleServer();
afterAll(async () => {
  await stop();
  rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
});

/** From one start of the browser to its end; answers what the browser counted when it started. */
async function day(...done: (keyof typeof edits)[]): Promise<number> {
  const browser = await chromium.launchPersistentContext(profile, {
    executablePath: findChromium()!,
    args: ['--no-sandbox'],
  });
  const page = await browser.newPage();
  await page.goto(url);
  const run = (name: keyof typeof edits) =>
    page.evaluate<unknown>(`import('/journeys/spaceEdits.ts').then((edits) => edits.${name}())`);
  const counted = await run('countedSpace');
  for (const name of done) await run(name);
  await browser.close();
  return counted as number;
}

test('the browser counts the space rightly over its restarts', async () => {
  await day('work', 'beginWriting');
  const counts = [await day('work'), await day()] as const;
  for (const counted of counts) {
    expect(counted).toBeGreaterThanOrEqual(1);
    expect(counted).toBeLessThan(80);
  }
  // what a write left that was cut off goes with the next one
  expect(counts[1]).toBe(counts[0] - 1);
});
