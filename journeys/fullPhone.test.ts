/*
 * Takes the room away from a phone and gives it back, to see what the application says and what it
 * keeps. The first test fills the phone while marks wait to be sent; the second does so before the
 * application has been stored for offline use. Both change the quota through the browser's
 * debugging session while the page stays open, so recovery must come without a reload.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { keptOffline, openMarksEntry, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();
const { url, backend, stop } = await startApplicationServer();
afterAll(stop);

/** The browser gives the site so many bytes in all; as many as there are without a number. */
async function roomOf(context: BrowserContext, page: Page) {
  const session = await context.newCDPSession(page);
  return (quotaSize?: number) =>
    session.send('Storage.overrideQuotaForOrigin', { origin: url, ...(quotaSize !== undefined && { quotaSize }) });
}

test('a mark corrected while older ones wait on a full phone is refused in words, and stands once there is room', async () => {
  const { page, context } = await browser.newPhone();
  const limitRoom = await roomOf(context, page);
  await page.goto(url);
  await enterProfile(page);
  keepSchool(backend.data, firstAccount(backend.data), { ...sampleSchool({ classes: { CM1: 4 } }), marks: [] });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  await openMarksEntry(page);
  // Must come before the network is cut, so that the application no longer depends on it.
  await keptOffline(page);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.getByTestId(`touche_${key}`).click();
  };
  await context.setOffline(true);
  // Three of the four pupils get 13; offline, these marks can only wait on the phone.
  for (let pupil = 0; pupil < 3; pupil++) await press('1', '3', 'suivant');
  await page.getByText('3 / 4 notés').waitFor();

  // Far less than the site already holds, so that new writes are refused.
  await limitRoom(1000);
  await context.setOffline(false);
  // Back to the first pupil, whose waiting 13 is to become 19.
  await page.getByTestId('e0').click();
  await press('1', '9', 'suivant');
  await page.getByText(/^Note non enregistrée\s: La mémoire du téléphone est pleine/).waitFor();
  // The network is back, yet nothing may have been sent while the correction is refused.
  expect(backend.data.marks.all()).toEqual([]);
  await limitRoom();
  const marks = async () => {
    await press('suivant'); // the first one may follow too closely, and passes for the same touch
    return backend.data.marks.all().map(({ record }) => record?.note_obtenue);
  };
  // The first pupil's 19 must arrive in place of the older 13; the order of arrival does not
  // matter.
  await expect.poll(marks, { interval: 1000 }).toEqual(expect.arrayContaining([13, 13, 19]));
});

test('an application that finds no room says so, comes once there is some, and is completed where files are gone', async () => {
  const { page, context } = await browser.newPhone();
  const limitRoom = await roomOf(context, page);
  // Enough to begin storing the application, too little to finish.
  await limitRoom(8_000_000);
  await page.goto(url);
  const banner = page.getByTestId('bandeau_telephone_plein');
  await banner.getByText(/L'application n'est pas encore sur ce téléphone .* il lui faut \d\d Mo libres/).waitFor();
  expect(await page.evaluate(() => caches.keys()), 'what was begun is given back').toEqual([]);
  await limitRoom();
  // No reload in between: the page itself has to try again once there is room.
  await keptOffline(page);
  await banner.waitFor({ state: 'detached' });

  // Counts the files in the first cache, or 0 without one, so that the number before the loss can
  // be compared with the one after.
  const kept = () =>
    page.evaluate(async () => {
      const [name] = await caches.keys();
      return name ? (await (await caches.open(name)).keys()).length : 0;
    });
  const all = await kept();
  // Deletes the files but leaves the service worker registered, so the reload must notice the gap
  // and fill it.
  await page.evaluate(async () => {
    for (const name of await caches.keys()) await caches.delete(name);
  });
  await page.reload();
  await expect.poll(kept).toBe(all);
  // Without network, the profile page can only come from what was stored again.
  await context.setOffline(true);
  await page.reload();
  await page.getByText('Mon profil').waitFor();
});
