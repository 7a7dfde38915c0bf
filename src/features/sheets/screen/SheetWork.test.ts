import { expect, test } from 'vitest';
import { answerLost } from '../../../../backend/http/trouble';
import { generateSheet } from '../../../../testing/sampleSheet';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { storedSheet } from '../requests/storedSheet';
import { SheetWork } from './SheetWork';

test('what is taken back after a saving whose answer was lost does not come back', async () => {
  const backend = testBackend();
  const { app } = startServices(backend);
  const source = storedSheet(app, await generateSheet(app));
  const open = async () => new SheetWork(app, source, await source.load({}));
  const work = await open();
  const { draft } = work;
  const [theme, lines] = [draft.text('en_tete.Theme')!, draft.model.order.length];
  draft.edit('en_tete.Theme', 'Le marché');
  draft.addRowAfter(0, true);
  backend.trouble.once(answerLost, 'POST /fiches');
  expect(await work.saveCorrectionsIfNeeded()).toBe(false);
  draft.edit('en_tete.Theme', theme);
  draft.deleteRow(1);
  expect(await work.saveCorrectionsIfNeeded()).toBe(true);
  const reopened = await open();
  expect([reopened.draft.text('en_tete.Theme'), reopened.draft.model.order.length]).toEqual([theme, lines]);
});

test('what is typed while a silent network holds up the saving is saved with it', async () => {
  const backend = testBackend();
  const { app } = startServices(backend);
  const id = await generateSheet(app);
  const source = storedSheet(app, id);
  const work = new SheetWork(app, source, await source.load({}));
  work.draft.edit('en_tete.Theme', 'Le marché');
  let answer = () => {};
  const awaited = new Promise<void>((resolve) => (answer = resolve));
  backend.trouble.once((handle) => awaited.then(handle), 'POST /fiches');
  const saving = work.saveCorrectionsIfNeeded();
  work.draft.edit('en_tete.Duree', '30 min');
  answer();
  expect(await saving).toBe(true);
  expect(work.hasUnsavedCorrections()).toBe(false);
  expect(JSON.stringify(backend.data.sheets.get(id)!.modifications)).toContain('30 min');
});
