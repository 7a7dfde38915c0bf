import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type Browser } from 'playwright-core';
import { build } from 'vite';
import { startServer } from '../backend/server';
import { findChromium } from '../scripts/chromium.mjs';
import { dictionaryParts } from '../scripts/dictionaryParts.mjs';
import type { BenchPhone, Figure, Visit } from './figure';
import { slowDown } from './slowPhone.mjs';

const visits = import.meta.glob<Visit>('./visits/*.ts', { import: 'default', eager: true });
const here = (file: string) => fileURLToPath(new URL(file, import.meta.url));

/** `npm run bench`, or `npm run bench -- Mark` for the figures whose file has that word in its name. */
export default async function bench(): Promise<void> {
  const wanted = process.argv[3]?.toLowerCase() ?? '';
  console.log(`\n${'on the simulated slow phone'.padEnd(42)}${'ms'.padStart(7)}${'at most'.padStart(9)}`);
  for (const [file, visit] of Object.entries(visits))
    if (file.toLowerCase().includes(wanted)) await report(visit, 'dist', (phone) => visit.measure(phone));

  await buildInside();
  for (const figure of await listInside())
    if (figure.file.toLowerCase().includes(wanted))
      await report(figure, 'dist/bench', async ({ page, url, slowDown: slow }) => {
        await page.exposeFunction('slowDown', slow);
        await page.goto(url);
        return Number(await page.evaluate(`measureFigure('${figure.file}')`));
      });
}

async function report({ title, limit }: Omit<Figure, 'measure'>, folder: string, measure: Visit['measure']) {
  const times: number[] = [];
  for (let time = 0; time < 3; time++) times.push(await onFreshPhone(folder, measure));
  const median = times.sort((a, b) => a - b)[1]!;
  const missed = limit !== undefined && median > limit ? '  missed' : '';
  console.log(`${title.padEnd(42)}${median.toFixed(0).padStart(7)}${String(limit ?? '').padStart(9)}${missed}`);
}

async function onFreshPhone<T>(folder: string, work: (phone: BenchPhone) => Promise<T>): Promise<T> {
  const { url, server, backend } = await startServer(folder, 0);
  // A profile on the disk, as a phone has: without one, each write of a database crosses to another process.
  const profile = mkdtempSync(path.join(tmpdir(), 'marelune-bench-'));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath: findChromium()!,
    // Playwright hears of each request with the line that sent it, for which V8 would read the application's code again.
    args: ['--no-sandbox', '--js-flags=--no-enable-lazy-source-positions'],
    viewport: { width: 360, height: 740 },
  });
  let phone: { stop(): Promise<unknown> } | undefined;
  try {
    const page = await context.newPage();
    page.setDefaultTimeout(120_000);
    const slow = async () => void (phone = await slowDown(await renderersOf(context.browser()!)));
    return await work({ url, backend, context, page, slowDown: slow });
  } finally {
    await phone?.stop();
    await context.close();
    server.close();
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
  }
}

async function renderersOf(browser: Browser): Promise<number[]> {
  const session = await browser.newBrowserCDPSession();
  const { processInfo } = (await session.send('SystemInfo.getProcessInfo')) as {
    processInfo: { type: string; id: number }[];
  };
  return processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id);
}

function buildInside() {
  process.env['NODE_ENV'] = 'production'; // what runs this file says otherwise, and libraries would be built slow
  return build({
    configFile: false,
    root: here('inside'),
    logLevel: 'error',
    plugins: [dictionaryParts],
    resolve: { alias: [{ find: /^fontkit$/, replacement: here('../src/documents/pdf/fontkit-ttf.ts') }] },
    worker: { format: 'es' },
    build: { target: 'chrome111', assetsInlineLimit: 0, outDir: here('../dist/bench'), emptyOutDir: true },
  });
}

const listInside = () =>
  onFreshPhone('dist/bench', async ({ page, url }) => {
    await page.goto(url);
    return (await page.evaluate('listFigures()')) as (Omit<Figure, 'measure'> & { file: string })[];
  });
