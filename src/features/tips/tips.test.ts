/*
 * Runs the tips service on a simulated phone, whose clock, preferences and pauses the tests
 * control, then checks the plain functions under it. A restart is played by starting the services
 * again with the same `kept` storage. The later tests need no services: they give odd entries to
 * `readTipsFile` and narrow rooms to `fitTipText`.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { fitTipText } from './fitTipText';
import { readTipsNewestFirst } from './readTips';
import { tips } from './tips';
import { readTipsFile } from './tipsFile';

const day = 24 * 3_600_000;

test('a tip stays all day, also after a restart, and the next one comes without one', async () => {
  const { app, phone, kept } = startServices(testBackend());
  const service = app.service(tips);
  await service.ensureLoaded();
  const today = service.state.value?.tipOfTheDay?.id;
  expect(today).toBeDefined();
  phone.hide();
  phone.resume();
  const restarted = startServices(testBackend(), kept).app.service(tips);
  await restarted.ensureLoaded();
  expect([service, restarted].map(({ state }) => state.value?.tipOfTheDay?.id)).toEqual([today, today]);
  // The day passes while the application is hidden; it is the resume that moves the rotation on.
  // The refresh waits for nothing once the tips are loaded, so the new tip can be read straight
  // after.
  phone.hide();
  await phone.clock.advance(day);
  phone.resume();
  const tomorrow = service.state.value?.tipOfTheDay?.id;
  expect(tomorrow).toBeDefined();
  expect(tomorrow).not.toBe(today);
});

test('the first reading of a tip counts, and what was read is kept', async () => {
  const { app, phone, kept } = startServices(testBackend());
  const { preferences } = phone;
  // One reading of a tip that the file no longer has, one without a date, and one whose id is a
  // number and is dropped.
  const stored = '[{"id":"gone","dateLecture":"2026-10-01T08:00:00.000"},{"id":"expression_er_ou_e"},{"id":4}]';
  await preferences.setText('bon_a_savoir_lus', stored);
  const service = app.service(tips);
  await service.ensureLoaded();
  await service.markTipRead('expression_quand_quant');
  await phone.clock.advance(day);
  await service.markTipRead('expression_leur_leurs');
  // Read a day earlier already: this second reading must neither add an entry nor move the tip to
  // the front.
  await service.markTipRead('expression_quand_quant');
  const restarted = startServices(testBackend(), kept).app.service(tips);
  await restarted.ensureLoaded();
  const newestFirst = ['expression_leur_leurs', 'expression_quand_quant', 'expression_er_ou_e'];
  expect(readTipsNewestFirst(restarted.state.value!).map(({ id }) => id)).toEqual(newestFirst);
  // Four are kept, though three are listed above: the reading of `gone` stays stored without an
  // entry to show for it.
  expect(restarted.state.value?.read).toHaveLength(4);
});

test('a damaged list of readings is set aside before it is written over', async () => {
  const { app, phone } = startServices(testBackend());
  await phone.preferences.setText('bon_a_savoir_lus', '[{"id":"expr');
  await app.service(tips).ensureLoaded();
  await app.service(tips).markTipRead('expression_er_ou_e');
  expect(phone.preferences.getText('bon_a_savoir_lus_illisible')).toBe('[{"id":"expr');
});

test('entries of the file that can’t be used are left out', () => {
  const { entries, categories } = readTipsFile({
    entrees: [
      { id: ' ' },
      'a',
      { id: 'a', titre: 'Un', destination: ' ' },
      { id: 'a', titre: 'Deux' },
      { id: 'b', actif: false },
    ],
    categories: [{ id: 'X' }, { titre: 'Sans id' }],
  });
  // The blank id and the bare text are dropped, « Deux » loses to « Un », and a blank destination
  // counts as none. Only an `actif` of false withdraws a tip.
  expect(entries.map(({ id, title, active, destination }) => [id, title, active, destination])).toEqual([
    ['a', 'Un', true, undefined],
    ['b', '', false, undefined],
  ]);
  expect(categories).toEqual([{ id: 'X', title: 'X' }]);
  expect(readTipsFile([])).toEqual({ entries: [], categories: [] });
});

// The cut falls between words and takes the comma or dash before it away, even where it would fit:
// « Un mot,… » has 8 letters for a room of 9. A first word that is too long by itself is still
// shown whole.
test.for([
  ['Un mot, puis deux', 30, 'Un mot, puis deux'],
  ['Un mot, puis deux', 9, 'Un mot…'],
  ['Un mot – puis deux', 10, 'Un mot…'],
  ['Anticonstitutionnellement dit', 9, 'Anticonstitutionnellement…'],
] as const)('« %s » in %i letters', ([text, room, shown]) => {
  expect(fitTipText(text, (tried) => tried.length <= room)).toEqual({ shown, cut: shown !== text });
});
