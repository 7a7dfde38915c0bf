/*
 * Sends touches to the keypad for marks through the browser's debugging protocol and checks which
 * marks come of them. The moments of the touches are counted in a number of their own, so pauses
 * and overlaps are exact however slowly the test runs. The touches form one long sequence, in
 * which each depends on the pupil and the digits that the ones before it left.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { openMarksEntry, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

/** Fingers whose touches bear the moments that they are given, however busy the machine is. */
async function startFingers(page: Page) {
  const session = await page.context().newCDPSession(page);
  const placeOf = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox())!;
    return { x: x + width / 2, y: y + height / 2 };
  };
  let now = Date.now();
  // Nothing sleeps here: only the moment given to the next touch moves on, so twelve seconds cost
  // no time.
  const wait = (ms: number) => (now += ms);
  type Finger = Awaited<ReturnType<typeof placeOf>> & { id: number };
  // The protocol wants seconds, while the count is in milliseconds.
  const tell = (type: 'touchStart' | 'touchEnd', touchPoints: Finger[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: now / 1000 });
  return {
    placeOf,
    wait,
    tap: async (place: { x: number; y: number }, held = 60) => {
      // The numbers tell the fingers apart: 1 and 2 tap, 3 rests, so a tap isn't taken for the
      // resting finger.
      const finger = { ...place, id: 1 };
      await tell('touchStart', [finger]);
      wait(held);
      await tell('touchEnd', [finger]);
    },
    /** From now on it lies there. */
    rest: (place: { x: number; y: number }) => tell('touchStart', [{ ...place, id: 3 }]),
    /** The second finger is down before the first has left. */
    tapTogether: async (first: { x: number; y: number }, second: { x: number; y: number }) => {
      const [one, other] = [
        { ...first, id: 1 },
        { ...second, id: 2 },
      ];
      // The second finger comes after 60 ms, both are down for 20 ms, and the last one leaves 140
      // ms after the start.
      await tell('touchStart', [one]);
      wait(60);
      await tell('touchStart', [one, other]);
      wait(20);
      await tell('touchEnd', [other]);
      wait(60);
      await tell('touchEnd', []);
    },
  };
}

test('what a finger meant is stored: firm and trembling ones, two thumbs, and one that only holds the phone', async () => {
  const { page, faults } = await browser.newPhone({ hasTouch: true });
  const { url, backend, stop } = await startApplicationServer();
  await page.goto(url);
  await enterProfile(page);
  // The class comes without marks, so each mark found at the end was typed by these fingers.
  keepSchool(backend.data, firstAccount(backend.data), { ...sampleSchool({ classes: { CM1: 8 } }), marks: [] });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  await openMarksEntry(page);
  const { placeOf, wait, tap, tapTogether, rest } = await startFingers(page);
  const key = (name: string) => placeOf(page.getByTestId(`touche_${name}`));
  // The places are measured once, so the keypad must not move during the whole sequence.
  const [one, four, next] = [await key('1'), await key('4'), await key('suivant')];
  wait(3000);

  await tap(one, 150);
  wait(30);
  await tap(one); // felt again
  wait(200);
  await tap(four);
  wait(100);
  await tap(next, 300);
  wait(30);
  await tap(next); // nobody is passed over
  wait(400);
  await tapTogether(one, four);
  wait(100);
  await tapTogether(next, four);
  wait(100);
  await tap(next);
  wait(100);
  await tap(next); // who is absent has no mark
  wait(100);
  await tap(one);
  wait(200);
  // The finger lies on the line of another pupil while a mark is half typed. That line must not be
  // chosen: the 4 still joins the 1 before it.
  await rest(await placeOf(page.getByTestId('e6')));
  wait(150);
  await tap(four);
  wait(12_000);
  await tap(next);
  const marks = async () =>
    (await page.getByTestId(/^e[0-6]$/).allInnerTexts()).map((line) => /[\d–]+$/.exec(line)?.[0] ?? 'typed here');
  // The repeated 1 and the repeated "suivant" count once, which gives 14 and no skipped pupil. The
  // two thumbs give 14, then "suivant" and 4; the fourth pupil is passed without a mark, the fifth
  // gets 14 beside the resting finger, and the sixth is now being typed.
  await expect.poll(marks).toEqual(['14', '14', '4', '–', '14', 'typed here', '–']);
  expect(faults).toEqual([]);
  await stop();
});
