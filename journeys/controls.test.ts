/*
 * Tries gestures, keys and choices on the gallery's components in a real browser. Each test opens
 * a page of its own with a single section, acts on it and closes it, while browser and server are
 * shared. Results that come after an animation or a redraw are polled instead of read once.
 */
import { expect, test } from 'vitest';
import { startFinger, startGallery } from './browser';

const { browser, url } = await startGallery();

/**
 * Touch is switched on for the finger's events, and the narrow view sets the positions that the
 * drags rely on. Waiting for the title makes sure that the gallery has been drawn.
 */
const open = async (section: string) => {
  const page = await browser.newPage({ viewport: { width: 360, height: 740 }, hasTouch: true });
  page.setDefaultTimeout(40_000);
  await page.goto(`${url}/?only=${section}`);
  await page.getByText('Galerie').waitFor();
  return page;
};

test('a list is put in order by finger and by keyboard, drawn where it is seen, and loaded again by a pull', async () => {
  const page = await open('Lists');
  const rows = () => page.locator('ol > li').allInnerTexts();
  const handle = (name: string) => page.getByRole('button', { name: `Déplacer : ${name}` });
  const drag = await startFinger(page);
  // The finger lands 20 pixels inside the handle's box and goes down in eight moves of 16.25
  // pixels, 130 in all.
  await drag((await handle('Lecture').boundingBox())!, 130);
  await expect.poll(rows).toEqual(['Mathématiques', 'Récréation', 'Lecture', 'Dictée']);
  await handle('Dictée').press('Space');
  // The default wait asks for a visible text; an announcement for screen readers need only be in
  // the document.
  await page.getByText('Dictée : position 4 sur 4.').waitFor({ state: 'attached' });
  await page.evaluate(() => new Promise((done) => setTimeout(done, 50))); // it listens to the arrows a turn after it was taken
  await page.keyboard.press('ArrowUp');
  await page.getByText('Dictée : position 3 sur 4.').waitFor({ state: 'attached' });
  await page.keyboard.press('Space');
  await expect.poll(rows).toEqual(['Mathématiques', 'Récréation', 'Dictée', 'Lecture']);

  const pupils = page.getByRole('list', { name: 'Élèves' });
  const scroller = pupils.locator('xpath=..');
  // The list reaches at least pupil 160, yet fewer than 20 items exist: rows out of sight are not
  // drawn.
  expect(await pupils.getByRole('listitem').count()).toBeLessThan(20);
  await drag((await scroller.boundingBox())!, 170);
  await page.getByRole('button', { name: 'Actualisation en cours' }).waitFor();
  // The jump leaves the drawn rows behind, so pupil 160 appears only if the list draws anew on
  // scrolling.
  await scroller.evaluate((element) => (element.scrollTop = 9000));
  await pupils.getByText('Élève 160', { exact: true }).waitFor();
  await page.close();
});

test('a finger scrolls a sheet, and draws it away once there is nothing to scroll back to', async () => {
  const page = await open('Navigation');
  // So small a screen leaves the sheet more content than room; otherwise there would be nothing to
  // scroll.
  await page.setViewportSize({ width: 200, height: 230 });
  await page.getByRole('button', { name: 'Feuille', exact: true }).click();
  const sheet = page.getByRole('dialog', { name: 'Choisir une évaluation' });
  const first = sheet.getByRole('button').first();
  const scrolled = () => first.evaluate((button) => button.parentElement!.scrollTop);
  const drag = await startFinger(page);
  const middle = { x: 80, y: 100 };
  // The whole drag is repeated at each poll, until the content has moved by more than 10 pixels.
  await expect.poll(() => drag(middle, -60).then(scrolled)).toBeGreaterThan(10);
  // This drag only brings the content back to its top: the sheet must survive it, and the same
  // movement made again from there draws it away.
  await drag(middle, 95);
  await expect.poll(scrolled).toBe(0);
  expect(await sheet.isVisible()).toBe(true);
  await expect.poll(() => drag(middle, 95).then(() => sheet.count())).toBe(0); // not in its first half second
  // A sheet drawn away answers its opener with `undefined`, as no choice was made.
  await page.getByText('Réponse : undefined').waitFor();
  await page.close();
});

test('a signature is drawn along the edge where the finger leaves the frame', async () => {
  const page = await open('Signature');
  const pad = page.getByTestId('pave_signature');
  await pad.scrollIntoViewIfNeeded();
  const finish = page.getByRole('button', { name: 'Valider' });
  // Nothing is drawn yet, but the button still takes the click, in order to say what is lacking.
  await finish.click();
  await page.getByText("Signez d'abord dans le cadre.").waitFor();
  const { x, y, width, height } = (await pad.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  // The pointer ends 60 pixels to the right of the frame.
  await page.mouse.move(x + width + 60, y + height / 2, { steps: 4 });
  await page.mouse.up();
  // The line must stop at the edge, not where the pointer went: on a pad 300 wide, the path begins
  // with `M150` and its last point has `L300.0`.
  await expect
    .poll(() => pad.locator('path').getAttribute('d'))
    .toMatch(new RegExp(`^M${(width / 2).toFixed(0)}.*L${width.toFixed(1)} [\\d.]+$`));
  expect(await finish.getAttribute('data-unavailable')).toBeNull();
  await page.close();
});

test('a day, several days and a time are chosen in French', async () => {
  const page = await open('Dates');
  // The button's name goes on with its value after the colon, so only the beginning is matched and
  // the field is still found once the value has changed.
  const field = (label: string) => page.getByRole('button', { name: new RegExp(`^${label} : `) });
  await field('Date de la visite').click();
  await page.getByRole('button', { name: 'Aller au mois suivant' }).click();
  await page.getByRole('button', { name: 'jeudi 5 novembre 2026' }).click();
  await page.getByText('Jeudi 5 novembre 2026', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => field('Date de la visite').innerText()).toBe('05/11/2026');

  // Whoever corrects only the month has chosen a date too; some browsers leave the focus on its day.
  await field('Date de la visite').click();
  await page.getByLabel('Choisir le mois').evaluate((element, chosen) => {
    // The option is found by its text, as the test does not know the values. Setting `value` from
    // a script fires no event, so `change` is sent by hand, and it must bubble to reach React's
    // listener at the root.
    const list = element as HTMLSelectElement;
    list.value = [...list.options].find(({ text }) => text === chosen)!.value;
    list.dispatchEvent(new Event('change', { bubbles: true }));
  }, 'février 2027');
  // The day is kept when the month changes: 5 November 2026 becomes 5 February 2027.
  await page.getByText('Vendredi 5 février 2027', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => field('Date de la visite').innerText()).toBe('05/02/2027');

  await field('Dates').click();
  await page.getByRole('button', { name: 'lundi 12 octobre 2026' }).click();
  // With only the first day chosen there is no period yet, so it cannot be confirmed.
  expect(await page.getByRole('button', { name: 'Valider' }).isDisabled()).toBe(true);
  await page.getByRole('button', { name: 'vendredi 16 octobre 2026' }).click();
  await page.getByRole('button', { name: 'Valider' }).click();
  await expect.poll(() => field('Dates').innerText()).toBe('2026-10-12 – 2026-10-16');

  await field('Début').click();
  await page.getByRole('radio', { name: '14' }).click();
  // One minute less than 14:00 must also take the hour down, to 13:59.
  await page.getByRole('button', { name: 'Une minute de moins' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => field('Début').innerText()).toBe('13:59');
  await page.close();
});
