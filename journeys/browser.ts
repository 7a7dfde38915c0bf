import { chromium, type Locator, type Page } from 'playwright-core';
import { afterAll } from 'vitest';
import type { Backend } from '../backend/backend';
import { startServer } from '../backend/server';
import { findChromium } from '../scripts/chromium.mjs';
import { acceptConditions } from '../testing/enterProfile';

/**
 * Call it once in a test file: one browser serves all its tests. `keepsPages`: as on phones, a page that was left is kept
 * for the back button; Playwright has that switched off.
 */
export async function startBrowser({ keepsPages = false } = {}) {
  const browser = await chromium.launch({
    executablePath: findChromium()!,
    args: ['--no-sandbox'],
    ignoreDefaultArgs: keepsPages ? ['--disable-back-forward-cache'] : [],
  });
  afterAll(() => browser.close());
  return {
    /** A telephone of its own: nothing stored, one page open. Whatever its pages complain of ends up in `faults`. */
    async newPhone({ hasTouch = false } = {}) {
      const context = await browser.newContext({ viewport: { width: 360, height: 740 }, hasTouch, locale: 'fr-FR' });
      const faults: string[] = [];
      context.on('console', (message) => {
        const offline = message.text().startsWith('Failed to load resource: net::'); // the browser says so by itself
        if (message.type() === 'error' && !offline) faults.push(message.text());
      });
      context.on('weberror', (error) => faults.push(error.error().message));
      context.setDefaultTimeout(40_000);
      return { context, faults, page: await context.newPage() };
    },
  };
}

/** Call it once in a test file: the gallery of the shared components, in one browser for all its tests. */
export async function startGallery() {
  const browser = await chromium.launch({ executablePath: findChromium()!, args: ['--no-sandbox'] });
  const { url, server } = await startServer('dist-gallery', 0);
  afterAll(async () => {
    await browser.close();
    server.close();
  });
  return { browser, url };
}

/** The built application and its backend; `port` takes up the address of a server that was stopped, `kept` its data. */
export async function startApplicationServer(port = 0, folder = 'dist-journeys', kept?: Backend) {
  const { url, server, backend } = await startServer(folder, port, kept && (() => kept));
  return {
    url,
    backend,
    port: Number(new URL(url).port),
    stop: () =>
      new Promise<void>((resolve) => {
        server.close(() => resolve());
        if ('closeAllConnections' in server) server.closeAllConnections();
      }),
  };
}

/** Waits until the whole application lies on the phone. */
export const keptOffline = (page: Page) => page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));

/** Of several, the one that a finger reaches: covered pages keep their buttons. */
export const inSight = (found: Locator) => found.filter({ visible: true }).last();

/** From the home screen to « Mes classes », with a class of the school that the profile names. */
export async function addFirstClass(page: Page): Promise<void> {
  const tap = (name: string) => inSight(page.getByRole('button', { name, exact: true })).click();
  await tap('Mes classes');
  await acceptConditions(page);
  await tap('Ajouter une classe');
  await page.getByLabel('Nom de la classe').fill('CM1 A');
  await tap('Ajouter');
  await page.getByTestId('bandeau_classe').waitFor();
}

/** A finger on the page, which moves straight down, or up for less than nothing. */
export async function startFinger(page: Page) {
  const session = await page.context().newCDPSession(page);
  return async ({ x, y }: { x: number; y: number }, down: number) => {
    const touch = (type: 'touchStart' | 'touchMove', moved: number) =>
      session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 20, y: y + 20 + moved }] });
    await touch('touchStart', 0);
    for (let part = 1; part <= 8; part++) await touch('touchMove', (down * part) / 8);
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
}

/** From « Mes classes » to the entry of marks of the class that is in use. */
export async function openMarksEntry(page: Page): Promise<void> {
  await page
    .getByTestId('bandeau_classe')
    .getByRole('button', { name: /\d\sélèves/ })
    .click();
  await page.getByRole('tab', { name: 'Outils' }).click();
  await page.getByRole('button', { name: /^Saisie des notes/ }).click();
  await page.getByTestId('e0').waitFor();
}
