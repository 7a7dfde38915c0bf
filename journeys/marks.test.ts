import type { ElementHandle, Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { openMarksEntry, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

/**
 * Taps, and measures the message that follows: how high it ever is, and which of the parts it covers. All of it in the page:
 * after four seconds the message is gone, and a busy machine may take longer to ask for it.
 */
const tellBy = (button: Locator, text: string, parts: readonly ElementHandle<HTMLElement | SVGElement>[]) =>
  button.evaluate(
    async (tapped: HTMLElement, [start, ...used]) => {
      tapped.click();
      const find = () =>
        [...document.querySelectorAll<HTMLElement>('[role=status] > div')].find((each) =>
          each.textContent.startsWith(start),
        );
      while (!find()) await new Promise(requestAnimationFrame);
      const field = used.find((part) => part.matches('input'));
      field?.focus();
      field?.scrollIntoView({ block: 'end' });
      const message = find()!;
      const heights: number[] = [];
      while (heights.push(message.offsetHeight) < 10) await new Promise(requestAnimationFrame);
      await Promise.all(message.getAnimations().map(({ finished }) => finished));
      const { top, bottom } = message.getBoundingClientRect();
      const isCovered = (part: Element) => {
        const box = part.getBoundingClientRect();
        return box.top < bottom && box.bottom > top;
      };
      return { highest: Math.max(...heights), covered: used.filter(isCovered).map((part) => part.textContent) };
    },
    [text, ...parts] as const,
  );

test('marks typed faster than the phone stores them all stay, also when the page is gone at once; no message covers what is used', async () => {
  const { page, faults } = await browser.newPhone();
  const { url, backend, stop } = await startApplicationServer();
  await page.goto(url);
  await page.setViewportSize({ width: 360, height: 420 }); // the phone's keyboard is open
  const field = await page.getByLabel('École').elementHandle();
  const missing = await tellBy(page.getByRole('button', { name: 'Enregistrer' }), 'À renseigner', [field!]);
  expect(missing.highest).toBeLessThan(100);
  await page.setViewportSize({ width: 360, height: 740 });
  await enterProfile(page);
  const sample = sampleSchool({ classes: { CM1: 8 } });
  keepSchool(backend.data, firstAccount(backend.data), { ...sample, marks: [] });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  await openMarksEntry(page);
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
  await openMarksEntry(page);
  const entered = await page.getByTestId(/^e\d$/).allInnerTexts();
  expect(entered.slice(0, 3).map((line) => line.split('\n').at(-1))).toEqual(['15', '12,5', '9']);

  await page.getByTestId('e2').click();
  const inUse = [page.getByRole('heading', { level: 1 }), page.getByTestId('e2'), page.getByTestId('touche_2')];
  const parts = await Promise.all(inUse.map((part) => part.filter({ visible: true }).elementHandle()));
  const erased = await tellBy(page.getByTestId('effacer_note'), 'Note effacée', parts as ElementHandle<HTMLElement>[]);
  expect(erased.covered).toEqual([]);

  await page.goBack();
  await page.getByRole('tab', { name: 'Élèves' }).click();
  await page.getByTestId('liste_eleves_compacte').getByRole('button').first().click();
  await page.getByRole('button', { name: 'Relevé de notes' }).click();
  await page.getByTestId(/^note_Dictee/).click();
  // typed as soon as the sheet is there: no digit is lost
  const typed = await page.evaluate(async () => {
    const find = (name: string) => document.querySelector(`[data-testid="${name}"]`);
    while (!find('touche_1')) await new Promise(requestAnimationFrame);
    for (const [key, pause] of [
      ['1', 350],
      ['4', 120],
    ] as const) {
      await new Promise((resolve) => setTimeout(resolve, pause));
      const { x, y, width, height } = find(`touche_${key}`)!.getBoundingClientRect();
      const place = { clientX: x + width / 2, clientY: y + height / 2 };
      const touched = document.elementFromPoint(place.clientX, place.clientY);
      touched!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, ...place }));
    }
    await new Promise(requestAnimationFrame);
    return find('feuille_note')!.textContent;
  });
  expect(typed).toBe('14 / 20');
  expect(faults).toEqual([]);
  await stop();
});
