import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { createInterface } from 'node:readline';
import { chromium } from 'playwright-core';
import { afterAll, expect, onTestFinished, test } from 'vitest';
import { findChromium } from '../scripts/chromium.mjs';
import type { readBack } from './edits';
import { startModuleServer } from './modules';

const profile = mkdtempSync(path.join(tmpdir(), 'marelune-'));
const { url, stop } = await startModuleServer();
afterAll(async () => {
  await stop();
  rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
});

test('a browser killed in the middle of edits loses none that was shown as saved', async () => {
  let phone = await startPhone();
  let last = 0;
  for (let round = 0; round < 2; round++) {
    let saved = last;
    phone.page.on('console', (message) => (saved = Math.max(saved, Number(message.text()) || 0)));
    const enough = phone.page.waitForEvent('console', (message) => Number(message.text()) > last + 20);
    const editing = phone.page.evaluate(`import('/journeys/edits.ts').then((edits) => edits.editForever(${last + 1}))`);
    await Promise.race([enough, editing]);
    await phone.kill();
    await editing.catch(() => {});

    phone = await startPhone();
    const found = await phone.page.evaluate<Awaited<ReturnType<typeof readBack>>>(
      `import('/journeys/edits.ts').then((edits) => edits.readBack())`,
    );
    expect(found.integrity).toBe('ok');
    for (const kept of [found.pupils, found.file, found.text, found.preference])
      expect(kept).toBeGreaterThanOrEqual(saved);
    last = found.pupils;
    await phone.page.reload(); // frees the databases
  }
});

/** A Chromium of our own, whose profile stays when all its processes are killed at once. */
async function startPhone() {
  const browser = spawn(
    findChromium()!,
    ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-port=0', `--user-data-dir=${profile}`],
    { detached: true, stdio: ['ignore', 'ignore', 'pipe'] },
  );
  const ended = new Promise((resolve) => browser.once('exit', resolve));
  const kill = async () => {
    if (browser.exitCode === null && browser.signalCode === null) process.kill(-browser.pid!, 'SIGKILL');
    await ended;
  };
  onTestFinished(kill);
  const address = new Promise<string>((resolve) =>
    createInterface(browser.stderr).on('line', (line) => {
      const found = /^DevTools listening on (.*)$/.exec(line);
      if (found) resolve(found[1]!);
    }),
  );
  const connection = await chromium.connectOverCDP(await address);
  const page = await connection.contexts()[0]!.newPage();
  await page.goto(url);
  return { page, kill };
}
