/*
 * Checks that the page looks right before the application's code runs. A first visit lets the
 * application store its `first-paint` entry; the test edits that entry, then loads the page again
 * with the other scripts held back. What is seen then can only come from the stored entry.
 */
import { chromium } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { startServer } from '../backend/server';
import { findChromium } from '../scripts/chromium.mjs';

const browser = await chromium.launch({ executablePath: findChromium()!, args: ['--no-sandbox'] });
const { url, server } = await startServer('dist-journeys', 0);
afterAll(async () => {
  await browser.close();
  server.close();
});

test('before the application has loaded, the page has the theme, font and text size chosen last', async () => {
  // A service worker could answer requests before `route` sees them. The dark preference tells «
  // system » from « light ».
  const phone = await browser.newContext({ serviceWorkers: 'block', colorScheme: 'dark' });
  const page = await phone.newPage();
  const look = () =>
    page.evaluate(() => {
      const { backgroundColor, fontSize } = getComputedStyle(document.documentElement);
      return [backgroundColor, fontSize, getComputedStyle(document.body).fontFamily.split(',')[0]];
    });
  await page.goto(url);
  await page.getByText('Mon profil').waitFor();
  expect(await look()).toEqual(['rgb(18, 18, 18)', '16px', 'Inter']);

  // A page of the same origin is needed, as `localStorage` belongs to the origin.
  await page.goto(`${url}/icon.svg`); // the application itself would write over what follows
  await page.evaluate(() => {
    const seen = localStorage.getItem('first-paint')!;
    const chosen = seen.replace('system', 'light').replace('scale: 1;', 'scale: 1.4;').replace('Inter', 'Lato');
    localStorage.setItem('first-paint', chosen);
  });
  await page.route('**/*.js', (route) =>
    route.request().url().endsWith('first-paint.js') ? route.continue() : route.abort(),
  );
  await page.goto(url);
  // Light although the phone prefers dark, and 16 px × 1.4 = 22.4 px.
  expect(await look()).toEqual(['rgb(246, 243, 236)', '22.4px', 'Lato']);
  await phone.close();
});
