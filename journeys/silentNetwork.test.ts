import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { keepDirection } from '../backend/sample/sampleDirection';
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
  'sheetPreparation',
  'subjectProposals',
];
/** What these have seen once lies on the phone; the others' contents come by themselves. */
const keptOnceSeen = ['mySheets', 'directorSpace', 'trash', 'training', 'trainingCourse', 'evaluationResults'];
/** What is read behind the first screen is asked for first: later it would have given up waiting. */
const first = ['mySheets', 'notifications'];

const waiting = (page: Page) => page.getByRole('status').getByText('Chargement…').filter({ visible: true });
const isShown = async (page: Page, milliseconds: number) => {
  const gone = waiting(page).waitFor({ state: 'hidden', timeout: milliseconds });
  return gone.then(
    () => true,
    () => false,
  );
};

test('where the network is there and silent, every screen shows what the phone holds', async () => {
  const { page } = await browser.newPhone();
  const { url, backend, stop } = await startApplicationServer(0, 'dist-walk');
  const load = () => page.goto(`${url}/journeys/walk/index.html`);
  const open = (name: string) => page.evaluate(async (to) => (await phone).open(to), name);
  const close = () => page.evaluate(async () => (await phone).close());

  // A day of work.
  await load();
  await page.evaluate(async () => (await phone).register());
  const { data } = backend;
  const teacher = firstAccount(data);
  keepSchool(data, teacher, sampleSchool({ classes: { CM1: 12, GS: 6 } }));
  keepDirection(data, teacher);
  const id = await generateSheet(startServices(backend).app);
  data.transaction(() => data.sheets.set(id, { ...data.sheets.get(id)!, account: teacher }));
  await page.evaluate(async () => (await phone).prepare());
  for (const name of keptOnceSeen) {
    await open(name);
    await page.waitForTimeout(100);
    await isShown(page, 10_000);
    await page.waitForTimeout(500); // what a screen loads inside
    await isShown(page, 10_000);
    await close();
  }

  // Held here and not by the backend: they would take all connections, also those for the application's own files.
  await page.route('**/api/**', () => {});
  await load();
  await open('help'); // the databases are open
  await close();
  await page.evaluate(async () => (await phone).begin());
  const names = new Set([...first, ...(await page.evaluate(async () => (await phone).names))]);
  const awaited: string[] = [];
  for (const name of names) {
    if (onlyAtTheBackend.includes(name)) continue;
    await open(name);
    await page.waitForTimeout(100);
    // A request is waited for twice as long; a busy machine may need some of it.
    if (!(await isShown(page, 8000))) awaited.push(name);
    await close();
  }
  expect(awaited).toEqual([]);
  await stop();
});
