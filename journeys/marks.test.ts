import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

test('marks typed faster than the phone stores them all stay, also when the page is gone at once; no message covers what is used', async () => {
  const { page, faults } = await browser.newPhone();
  const { url, backend, stop } = await startApplicationServer();
  await page.goto(url);
  await page.setViewportSize({ width: 360, height: 420 }); // the phone's keyboard is open
  await page.getByRole('button', { name: 'Enregistrer' }).click();
  const told = page.getByRole('status').filter({ hasText: /^À renseigner/ });
  await page.getByLabel('École').evaluate((field) => {
    field.focus();
    field.scrollIntoView({ block: 'end' });
  });
  const highest = await told.evaluate(async (message: HTMLElement) => {
    const heights: number[] = [];
    while (heights.push(message.offsetHeight) < 10) await new Promise(requestAnimationFrame);
    return Math.max(...heights);
  });
  expect(highest).toBeLessThan(100);
  await page.setViewportSize({ width: 360, height: 740 });
  await enterProfile(page);
  const sample = sampleSchool({ classes: { CM1: 8 } });
  keepSchool(backend.data, firstAccount(backend.data), { ...sample, marks: [] });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  const openEntry = async () => {
    await page.getByTestId('bandeau_classe').getByRole('button', { name: '8 élèves' }).click();
    await page.getByRole('tab', { name: 'Outils' }).click();
    await page.getByRole('button', { name: /^Saisie des notes/ }).click();
    await page.getByTestId('e0').waitFor();
  };
  await openEntry();
  // no hand is as fast
  await page.evaluate(async () => {
    for (const key of ['1', '5', 'suivant', '1', '2', ',5', 'suivant', '9', 'suivant']) {
      const button = document.querySelector(`[data-testid="touche_${key}"]`)!;
      button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
      await new Promise((resolve) => setTimeout(resolve, 5));
    }
  });
  await page.locator('[data-testid=e3][aria-current]').waitFor();
  await page.reload();
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await openEntry();
  const entered = await page.getByTestId(/^e\d$/).allInnerTexts();
  expect(entered.slice(0, 3).map((line) => line.split('\n').at(-1))).toEqual(['15', '12,5', '9']);

  await page.getByTestId('e2').click();
  await page.getByTestId('effacer_note').click();
  const boxOf = async (part: Locator) => (await part.filter({ visible: true }).boundingBox())!;
  const message = await boxOf(page.getByText(/^Note effacée/));
  const inUse = [page.getByRole('heading', { level: 1 }), page.getByTestId('e2'), page.getByTestId('touche_2')];
  const isCovered = ({ y, height }: typeof message) => y < message.y + message.height && y + height > message.y;
  expect((await Promise.all(inUse.map(boxOf))).filter(isCovered)).toEqual([]);
  expect(faults).toEqual([]);
  await stop();
});
