import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { startServer } from '../backend/server';
import { findChromium } from '../scripts/chromium.mjs';
import { slowDown } from './slowPhone.mjs';

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Sixty pages with a table of ten rows each, as the report cards of a class. */
export default async function bench(): Promise<void> {
  const outDir = here('../dist/bench');
  await build({
    configFile: false,
    root: here('sixtyPages'),
    logLevel: 'error',
    resolve: { alias: [{ find: /^fontkit$/, replacement: here('../src/documents/pdf/fontkit-ttf.ts') }] },
    worker: { format: 'es' },
    build: { target: 'chrome111', assetsInlineLimit: 0, outDir, emptyOutDir: true },
  });
  const { url, server } = await startServer('dist/bench', 0);
  const browser = await chromium.launch({ executablePath: findChromium()!, args: ['--no-sandbox'] });
  const page = await browser.newPage();
  await page.goto(url);
  const session = await browser.newBrowserCDPSession();
  const { processInfo } = (await session.send('SystemInfo.getProcessInfo')) as {
    processInfo: { type: string; id: number }[];
  };
  const phone = slowDown(processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id));
  for (const time of ['first', 'later']) {
    const duration = await page.evaluate('makePages()');
    console.log(`60 pages as PDF, ${time} time: ${Math.round(Number(duration))} ms`);
  }
  await phone.stop();
  await browser.close();
  server.close();
}
