/*
 * Makes edits in a real browser's store while its room is taken away, given back, or a part of it
 * is damaged. The edits run inside the page, through the module that `inPage` imports there, and
 * the tests compare the answers with what the store counts afterwards. Each test has its own
 * phone, hence its own storage. Reloads matter: they drop the open store and force it to be read
 * again from the phone.
 */
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { startBrowser } from './browser';
import { startModuleServer } from './modules';
import type * as edits from './storeEdits';

const browser = await startBrowser();
const { url, stop } = await startModuleServer();
afterAll(stop);

/**
 * Name and arguments are checked against the module's types, although the call itself travels as
 * text. Arguments go through JSON, so only plain values survive. The browser evaluates the module
 * once per page load, so calls share its state until a reload.
 */
const inPage = <Name extends keyof typeof edits>(
  page: Page,
  name: Name,
  ...given: Parameters<(typeof edits)[Name]>
): Promise<Awaited<ReturnType<(typeof edits)[Name]>>> =>
  page.evaluate(`import('/journeys/storeEdits.ts').then((edits) => edits.${name}(...${JSON.stringify(given)}))`);

test('a full phone says so, keeps every edit that it called saved, and goes on when there is room again', async () => {
  const { page, context } = await browser.newPhone();
  await page.goto(url);
  expect(await inPage(page, 'addSchools', 2, 10)).toEqual(['saved', 'saved']);

  const session = await context.newCDPSession(page);
  const { origin } = new URL(url);
  // Less than what is already stored, so the edits must run into the limit.
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  const full = await inPage(page, 'addSchools', 30, 30_000);
  // The two schools from before count as well: if 4 more are accepted, 6 must be found.
  const saved = 2 + full.filter((answer) => answer === 'saved').length;
  expect(full.at(-1)).toMatch(/^La mémoire du téléphone est pleine\. Libérez de l'espace/);
  // Equal counts show that a refused edit left neither a school without its operation nor the
  // reverse.
  expect(await inPage(page, 'countSchools')).toEqual({ schools: saved, operations: saved, integrity: 'ok' });

  await page.reload();
  await session.send('Storage.overrideQuotaForOrigin', { origin });
  expect(await inPage(page, 'addSchools', 1, 30_000)).toEqual(['saved']);
  expect(await inPage(page, 'countSchools')).toMatchObject({ schools: saved + 1, integrity: 'ok' });
});

test('a phone without any room left opens what it keeps, changes that were not sent included', async () => {
  const { page, context } = await browser.newPhone();
  await page.goto(url);
  expect(await inPage(page, 'addSchools', 2, 10)).toEqual(['saved', 'saved']);
  // The quota is set to exactly what is in use, which leaves nothing for a write on opening.
  const used = await page.evaluate(async () => (await navigator.storage.estimate()).usage!);
  const session = await context.newCDPSession(page);
  await session.send('Storage.overrideQuotaForOrigin', { origin: new URL(url).origin, quotaSize: used });
  await page.reload();
  expect(await inPage(page, 'countSchools')).toEqual({ schools: 2, operations: 2, integrity: 'ok' });
  // Opening under these conditions is no incident, so nothing is reported.
  expect(await inPage(page, 'storageReport')).toBeUndefined();
});

test('a phone that is full from the start opens its store as soon as there is room', async () => {
  const { page, context } = await browser.newPhone();
  const session = await context.newCDPSession(page);
  const { origin } = new URL(url);
  await page.goto(url);
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  const [answer] = await inPage(page, 'addSchools', 1, 10);
  expect(answer).toMatch(/^La mémoire du téléphone est pleine/);
  expect(await inPage(page, 'storageReport')).toMatch(/^plein;/);
  await session.send('Storage.overrideQuotaForOrigin', { origin });
  // No reload since the refusal: the same page must manage to open its store now.
  expect(await inPage(page, 'addSchools', 1, 10)).toEqual(['saved']);
  expect(await inPage(page, 'storageReport')).toMatch(/^retabli;/);
});

test('a page that a power cut has damaged takes no edit with it, and closes nothing', async () => {
  const { page } = await browser.newPhone();
  await page.goto(url);
  await inPage(page, 'addSchools', 30, 200);
  // The store tells where the damage is to go, and is closed before the page is left.
  const place = await inPage(page, 'closeStore');
  await page.reload();
  // Done in a freshly loaded page; the reload that follows makes the store meet the damage on
  // opening.
  await inPage(page, 'damageQueue', place);
  await page.reload();
  expect(await inPage(page, 'addSchools', 1, 200)).toEqual(['saved']);
  // The 30 schools from before and the new one, each still with its operation.
  expect(await inPage(page, 'countSchools')).toEqual({ schools: 31, operations: 31, integrity: 'ok' });
  expect(await inPage(page, 'storageReport')).toMatch(/^retabli;/);
});
