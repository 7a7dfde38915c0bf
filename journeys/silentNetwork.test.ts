import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { attachClasses, keepDirection, keepJournal } from '../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { generateSheet } from '../testing/sampleSheet';
import { startServices } from '../testing/startServices';
import { startApplicationServer, startBrowser } from './browser';
import type { Phone } from './walk/phone';

declare const phone: Promise<Phone>;

const browser = await startBrowser();

/** What no phone holds: these screens wait, say so after a while, and can be left. */
const onlyAtTheBackend = [
  'accountDevices',
  'sponsorSpace',
  'staffList',
  'committeeOffices',
  'receivedDocuments',
  'staffForm',
  'sheet',
  'sheetEditor',
  'sheetPreparation',
  'subjectProposals',
  'trainingTest',
];
/** What these have seen once lies on the phone; the others' contents come by themselves. */
const keptOnceSeen = [
  ...['mySheets', 'sheetViewer', 'directorSpace', 'attachedClass', 'journalToVisa', 'trash'],
  ...['training', 'trainingCourse', 'evaluationResults'],
];

const tap = async (page: Page, name: string) => {
  const named = { name: new RegExp(name) };
  const seen = page.getByRole('button', named).or(page.getByRole('tab', named)).or(page.getByRole('checkbox', named));
  await seen.filter({ visible: true }).first().click();
};
/** Waits until nothing has been asked for a moment: screens load things inside once they are shown. */
function quietNetwork(page: Page): () => Promise<void> {
  let [awaited, last] = [0, 0];
  const count = (change: number) => () => {
    awaited += change;
    last = Date.now();
  };
  page.on('request', count(1)).on('requestfinished', count(-1)).on('requestfailed', count(-1));
  return async () => {
    while (awaited > 0 || Date.now() - last < 500) await page.waitForTimeout(100);
  };
}
const isShown = async (page: Page) => {
  await page.waitForTimeout(100);
  const waiting = page.getByRole('status').getByText('Chargement…').filter({ visible: true });
  return waiting.waitFor({ state: 'hidden', timeout: 30_000 }).then(
    () => true,
    () => false,
  );
};

test('where the network is there and silent, every screen shows what the phone holds', async () => {
  const { page } = await browser.newPhone();
  const isQuiet = quietNetwork(page);
  const { url, backend, stop } = await startApplicationServer(0, 'dist-walk');
  const load = () => page.goto(`${url}/journeys/walk/index.html`);
  const open = (name: string) => page.evaluate(async (to) => (await phone).open(to), name);
  const close = () => page.evaluate(async () => (await phone).close());
  /** Whether the screen, and each one on the way to it, has something to show. */
  const visit = async (name: string) => {
    const taps = await open(name);
    let shown = await isShown(page);
    for (const next of taps) {
      if (!shown) return false;
      await tap(page, next);
      shown = await isShown(page);
    }
    return shown;
  };

  // A day of work.
  await load();
  await page.evaluate(async () => (await phone).register());
  const { data } = backend;
  const teacher = firstAccount(data);
  keepSchool(data, teacher, sampleSchool({ classes: { CM1: 12, GS: 6 } }));
  const [attachment] = attachClasses(data, keepDirection(data, teacher), teacher);
  keepJournal(data, attachment!);
  const id = await generateSheet(startServices(backend).app);
  data.transaction(() => data.sheets.set(id, { ...data.sheets.get(id)!, account: teacher }));
  await page.evaluate(async () => (await phone).prepare());
  for (const name of keptOnceSeen) {
    await visit(name);
    await isQuiet();
    await isShown(page);
    await close();
  }

  // Held here and not by the backend: they would take all connections, also those for the application's own files.
  await page.route('**/api/**', () => {});
  await load();
  await open('help'); // the databases are open
  await close();
  await page.evaluate(async () => (await phone).begin());
  const names = await page.evaluate(async () => (await phone).names);
  const awaited: string[] = [];
  for (const name of names) {
    if (onlyAtTheBackend.includes(name)) continue;
    if (!(await visit(name))) awaited.push(name);
    await close();
  }
  expect(awaited).toEqual([]);
  await stop();
});
