/*
 * Exercises the way kept corrections leave the phone, with the test backend standing at the other
 * end. In each test a correction is first typed and kept through SheetWork, then sent by
 * sendAndNameSheets or by the listeners of startSendingSheets. The result is checked on both
 * sides: what the backend holds under `modifications`, and what waitingSheets still reports on the
 * phone. Several app instances share one backend, so the order in which they load, write and send
 * decides each outcome.
 */
import { expect, test } from 'vitest';
import { answerLost } from '../../../../backend/http/trouble';
import { generateSheet } from '../../../../testing/sampleSheet';
import { secondPhone, takeAccount } from '../../../../testing/secondPhone';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import type { App } from '../../../app';
import { listSheets } from '../../sheetCopies';
import { SheetWork } from '../screen/SheetWork';
import { keptCorrections, sheetsInUse } from './keptCorrections';
import { storedSheet } from './storedSheet';
import { sendAndNameSheets, startSendingSheets, waitingSheets } from './waitingSheets';

/** Corrects a sheet that the phone can't save now. */
async function keepTheme(app: App, id: string, theme: string) {
  const source = storedSheet(app, id);
  const work = new SheetWork(app, source, await source.load({}));
  work.draft.edit('en_tete.Theme', theme);
  // This keeps the text on the phone without sending it, which is the state that the sending code
  // starts from.
  await work.keepTyped();
}

test('what was corrected without network is named until it leaves by itself, once the phone has one again', async () => {
  const backend = testBackend();
  const { app, kept } = startServices(backend);
  const id = await generateSheet(app);
  await listSheets(app);
  await keepTheme(app, id, 'Le marché');

  // The second start receives `kept` from the first, so the correction is found again by an app
  // that never typed it.
  const restarted = startServices(backend, kept);
  restarted.phone.offline = true;
  startSendingSheets(restarted.app);
  expect(await sendAndNameSheets(restarted.app)).toEqual([expect.stringMatching(/^fiche « .+ · Séance 1\/\d »$/)]);
  const close = restarted.app.service(sheetsInUse).open(id);
  restarted.phone.offline = false;
  expect(await sendAndNameSheets(restarted.app)).toHaveLength(1); // an open sheet saves itself
  expect(backend.data.sheets.get(id)!.modifications).toEqual({});
  close();
  // Sending starts on a change to connected, so the network has to go and come back to set off
  // another attempt after the sheet was closed.
  restarted.phone.offline = true;
  restarted.phone.offline = false;
  // The listener starts the sending without handing back a promise, so the test has to poll for
  // its effect.
  await expect.poll(() => backend.data.sheets.get(id)!.modifications).toEqual({ en_tete: { Theme: 'Le marché' } });
  await expect.poll(() => waitingSheets(restarted.app)).toEqual([]);
});

test('where another phone has written too, corrections wait for the choice; those of a deleted sheet hold nobody up, and stay', async () => {
  const backend = testBackend();
  const { app: hers } = startServices(backend);
  const [disputed, deleted] = [await generateSheet(hers), await generateSheet(hers, 'Mathematiques', 'CM2')];
  const his = await secondPhone(backend, hers);
  await keepTheme(his, disputed, 'Le marché');
  await keepTheme(his, deleted, 'Le port');
  // She takes the account back before she writes. His corrections are by then kept on his phone,
  // so her "La ville" reaches the backend ahead of his "Le marché".
  await takeAccount(hers);
  const source = storedSheet(hers, disputed);
  const newer = new SheetWork(hers, source, await source.load({}));
  newer.draft.edit('en_tete.Theme', 'La ville');
  await newer.saveCorrectionsIfNeeded();
  await hers.api.post(`/fiches/${deleted}/archiver`, { device_id: await hers.identity.getDeviceId() }, '');
  await takeAccount(his);
  expect(await sendAndNameSheets(his)).toHaveLength(1);
  // Loading the list drops the deleted sheet, so it is no longer counted here, although its kept
  // corrections can still be read below.
  expect(waitingSheets(his).map(({ id }) => id)).toEqual([disputed]);
  expect(backend.data.sheets.get(disputed)!.modifications).toEqual({ en_tete: { Theme: 'La ville' } });
  expect(keptCorrections(his.platform, deleted).read()).toBeDefined();
});

test('who goes on typing where corrections have left by themselves is asked nothing, though their answer was lost', async () => {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const id = await generateSheet(app);
  const source = storedSheet(app, id);
  const open = async () => {
    const work = new SheetWork(app, source, await source.load({}));
    // Should the work ask which text to take, this stub gives no choice.
    work.chooseTexts = () => Promise.resolve(undefined);
    return work;
  };
  const typed = await open();
  typed.draft.edit('en_tete.Theme', 'Le marché');
  typed.draft.edit('en_tete.Duree', '20 min');
  await typed.keepTyped();
  // This copy is opened before the sending and the next after it, so that both kinds of open sheet
  // are tried against corrections that have already arrived.
  const before = await open();
  backend.trouble.once(answerLost, `POST /fiches/${id}/modifications`);
  expect(await sendAndNameSheets(app)).toHaveLength(1);
  const after = await open();
  await phone.clock.advance(500);
  expect([after.isResumed, waitingSheets(app)]).toEqual([false, []]); // all of it has arrived
  // Each copy changes a different cell. Both saves must succeed and the backend must end with both
  // texts, neither copy putting back the other's older one.
  before.draft.edit('en_tete.Theme', 'Le port');
  after.draft.edit('en_tete.Duree', '30 min');
  expect([await before.saveCorrectionsIfNeeded(), await after.saveCorrectionsIfNeeded()]).toEqual([true, true]);
  expect(backend.data.sheets.get(id)!.modifications).toEqual({ en_tete: { Theme: 'Le port', Duree: '30 min' } });
});
