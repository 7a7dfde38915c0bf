import { expect, test } from 'vitest';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { keptOffline, inSight, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

test('without network the home screen is there, its tabs never pile up, and back leads to it', async () => {
  const { page, faults } = await browser.newPhone();
  const { url, stop } = await startApplicationServer();
  await page.goto(url);
  await enterProfile(page);
  await keptOffline(page);
  await stop();
  await page.reload();
  const greeting = page.getByTestId('salutation_accueil');
  const height = () => page.evaluate(() => (history.state as { height?: number } | null)?.height ?? 0);
  const tab = (name: string) => inSight(page.getByRole('navigation')).getByRole('button', { name }).click();
  const title = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
  await greeting.waitFor();
  await tab('Mes classes');
  await acceptConditions(page);
  for (const name of ['Mes classes', 'Mes fiches', 'Réglages', 'Mes classes']) {
    await tab(name);
    await title(name);
    await expect.poll(height).toBe(1);
  }
  await page.goBack();
  await greeting.waitFor();

  await page.getByRole('button', { name: 'Menu', exact: true }).click();
  await page.getByRole('button', { name: 'Planification' }).click();
  await title('Planification'); // until it has come, the home screen's own buttons are there
  await page.getByRole('button', { name: 'Emploi du temps' }).click();
  await title('Emploi du temps');
  expect(await height()).toBe(2);
  await page.goBack();
  await title('Planification');
  await page.goBack();
  await greeting.waitFor();
  await expect.poll(height).toBe(0);
  expect(faults).toEqual([]);
});
