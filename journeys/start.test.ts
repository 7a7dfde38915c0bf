/*
 * Plays new versions, missing files and damaged data against the built application, served from a
 * temporary copy of it. The tests share one browser, one server and that folder, while each takes
 * a new phone, so no service worker or storage passes from one test to the next. What a test
 * writes into the folder does stay: later tests start from the files as the earlier ones left
 * them, so each edit must still match after those before it.
 */
import {
  appendFileSync,
  cpSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { silent } from '../backend/http/trouble';
import { enterProfile } from '../testing/enterProfile';
import { addFirstClass, keptOffline, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser({ keepsPages: true });
const folder = mkdtempSync(path.join(tmpdir(), 'marelune-'));
// The edits go into this copy, so the build in dist-journeys stays as it was for whoever runs it
// next.
cpSync('dist-journeys', folder, { recursive: true });
const { url, backend, stop } = await startApplicationServer(0, folder);
// The server reads from the folder, so it has to end before the folder goes.
afterAll(async () => {
  await stop();
  rmSync(folder, { recursive: true });
});

test('one tab at a time runs the application, and a new version starts when it changes hands', async () => {
  const { context, page: first, faults } = await browser.newPhone();
  await first.goto(url);
  await first.getByText('Mon profil').waitFor();
  await keptOffline(first);
  // A browser takes a service worker for a new one as soon as its bytes differ. A comment at the
  // end is enough, and changes nothing in what the worker does.
  appendFileSync(path.join(folder, 'service-worker.js'), '\n// a new version');
  await first.evaluate(async () => {
    const registration = (await navigator.serviceWorker.getRegistration())!;
    await registration.update();
    const worker = registration.installing;
    // The installing worker leaves that state once, either to wait or to be dropped, so the first
    // change is enough. If it has left already there is nothing to wait for, and the check of the
    // waiting worker decides in both cases.
    if (worker) await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
    if (!registration.waiting) throw new Error('the new version does not wait for the old one to end');
  });

  // The same context gives this tab the storage and the service worker of the first one. A new
  // phone would not meet the other tab.
  const second = await context.newPage();
  await second.goto(url);
  await second.getByText('Le Marelune est ouvert dans un autre onglet').waitFor();
  await second.getByRole('button', { name: 'Continuer ici' }).click();
  await enterProfile(second);
  await addFirstClass(second);

  await first.bringToFront(); // a hidden tab is drawn once a second
  await first.getByRole('button', { name: 'Continuer ici' }).click();
  await first.getByText('CM1 A').waitFor();
  await second.getByText('Le Marelune est ouvert dans un autre onglet').waitFor();

  await first.getByRole('button', { name: 'Menu', exact: true }).click();
  await first.getByRole('dialog').getByRole('button', { name: 'KOFFI Awa' }).click();
  // The number is filled in but not saved. This is what holds back the handover that the second
  // tab asks for next, until "Enregistrer" is tapped in the first.
  await first.getByLabel('Contact').fill('0701020304');
  await second.getByRole('button', { name: 'Continuer ici' }).click();
  await second.getByText("Une saisie n'est pas encore enregistrée").waitFor();
  await first.getByRole('button', { name: 'Enregistrer' }).click();
  await second.bringToFront();
  await second.getByTestId('salutation_accueil').waitFor();
  // No worker waits any more: the version that was appended above took over while the tabs changed
  // hands.
  expect(await first.evaluate(async () => Boolean((await navigator.serviceWorker.getRegistration())!.waiting))).toBe(
    false,
  );
  expect(faults).toEqual([]);
});

test('a link opened in the tab of the application goes on there, as does a reload while another tab waits', async () => {
  const { context, page, faults } = await browser.newPhone();
  await page.goto(url);
  await page.getByText('Mon profil').waitFor();
  await page.goto(`${url}/?ref=7K4MXY2P`);
  await page.getByText('Mon profil').waitFor();
  const second = await context.newPage();
  await second.goto(url);
  await second.getByText('Le Marelune est ouvert dans un autre onglet').waitFor();
  await page.bringToFront();
  // The reload gives up the page that runs the application while the second tab stands ready. The
  // reloaded tab must get it back rather than find itself shut out.
  await page.reload();
  await page.getByText('Mon profil').waitFor();
  expect(faults).toEqual([]);
});

/**
 * Reads, edits and writes back one file of the served folder in one go, so a request made
 * afterwards finds the whole new content.
 */
const change = (file: string, edit: (content: string) => string) => {
  const place = path.join(folder, file);
  writeFileSync(place, edit(readFileSync(place, 'utf8')));
};
/**
 * Put in place of the first "instanceof Map" of the worker, it makes that check fail for the
 * messages of a Map. The new version gets the right words back below; where they were never
 * exchanged, that replacement finds nothing and does nothing.
 */
const otherOne = 'instanceof WeakMap';

test.each([
  ['9.8.7', 'a request holds up the old one', silent],
  ['9.8.8', 'the old one knows nothing of giving out its files', undefined],
] as const)('version %s is proposed with its name, and starts even where %s', async (name, _, behaviour) => {
  const { page, faults } = await browser.newPhone();
  // This must come before the page is opened, since the phone installs the changed worker as its
  // old version.
  if (!behaviour) change('service-worker.js', (content) => content.replace('instanceof Map', () => otherOne));
  await page.goto(url);
  await enterProfile(page);
  await keptOffline(page);
  // The whole tag is matched with its attributes, so the second case replaces the mark that the
  // first one left. The mark later tells which page is running.
  change('index.html', (content) => content.replace(/<body[^>]*>/, () => `<body data-version="${name}">`));
  // For 9.8.7 the worker now bears that name and build 987. The revision of index.html changes as
  // well, otherwise the new worker could take the page for one that it already has.
  change('service-worker.js', (content) =>
    content
      .replace(otherOne, 'instanceof Map')
      .replace(/name:`[^`]+`,build:\d+/, () => `name:\`${name}\`,build:${name.replaceAll('.', '')}`)
      .replace(/("revision":")[^"]+(","url":"index\.html")/, (_all, before, after) => before + name + after),
  );
  await page.evaluate(async () => {
    await (await navigator.serviceWorker.getRegistration())!.update();
  });
  await page.getByText(`Version ${name}`).waitFor();
  const answer = behaviour && backend.trouble.begin(behaviour, 'GET /police');
  // Nothing waits for this font: it only keeps a request under way during the update. Its failure
  // is swallowed so that it doesn't count as a fault.
  if (answer) await page.evaluate(() => void new FontFace('lente', 'url(/api/police)').load().catch(() => {}));
  // The wait is set up before the click, so a quick reload can't slip past it.
  await Promise.all([page.waitForEvent('load'), page.getByTestId('proposition_maj_mettre_a_jour').click()]);
  await page.getByTestId('salutation_accueil').waitFor();
  expect(await page.locator('body').getAttribute('data-version')).toBe(name);
  answer?.();
  expect(faults).toEqual([]);
});

test('fetching the application for offline use goes on after a cut', async () => {
  const { page } = await browser.newPhone();
  const assets = path.join(folder, 'assets');
  const name = readdirSync(assets).find((file) => file.endsWith('.wasm'))!;
  const database = path.join(assets, name);
  renameSync(database, `${database}.cut`);
  await page.goto(url);
  // The order matters: a cache shows that the fetching has begun, and the registration that is
  // then gone shows that it failed. Asked alone, the second question would be answered yes before
  // anything had started.
  await page.waitForFunction(async () => (await caches.keys()).length > 0);
  await page.waitForFunction(async () => !(await navigator.serviceWorker.getRegistration()));
  renameSync(`${database}.cut`, database);
  // The network of this phone was never off, so the browser sends no such event by itself.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await keptOffline(page);
  expect(await page.evaluate(async (file) => (await caches.match(file))?.status, `/assets/${name}`)).toBe(200);
});

test('a version is not kept while the host still gives the page of another one', async () => {
  const { page } = await browser.newPhone();
  await page.goto(url);
  await page.getByText('Mon profil').waitFor();
  await keptOffline(page);
  // Looks for a new worker, lets its installation end and answers whether it now waits. A failed
  // installation leaves no waiting worker, hence false.
  const fetchNext = () =>
    page.evaluate(async () => {
      const registration = (await navigator.serviceWorker.getRegistration())!;
      await registration.update();
      const worker = registration.installing;
      if (worker) await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
      return Boolean(registration.waiting);
    });
  const own = readFileSync(path.join(folder, 'index.html'), 'utf8');
  change('index.html', (content) => content.replace(/index-[^"]+\.js/, () => 'index-other.js'));
  // Only the worker announces a new page here, while index.html names a script of another version.
  // The two don't belong together, so the installation has to fail.
  change('service-worker.js', (content) =>
    content.replace(/("revision":")[^"]+(","url":"index\.html")/, (_all, before, after) => `${before}next${after}`),
  );
  expect(await fetchNext()).toBe(false);
  // The worker stays as it is. Since the failed one was dropped, its bytes still differ from the
  // running one, and the next update tries it again.
  change('index.html', () => own);
  expect(await fetchNext()).toBe(true);
});

test('unreadable preferences stop the start with a French page, and stay as they are', async () => {
  const { page } = await browser.newPhone();
  // An image of the same origin gives access to its databases without starting the application,
  // which would otherwise make its own first.
  await page.goto(`${url}/icon.svg`);
  // as an older application finds what a newer one has stored
  await page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const opening = indexedDB.open('preferences', 99);
        opening.onupgradeneeded = () => opening.result.createObjectStore('values').put('Awa', 'profil_nom');
        opening.onsuccess = () => {
          // A connection left open could block whoever opens the database next.
          opening.result.close();
          resolve();
        };
      }),
  );
  await page.goto(url);
  await page.getByText("rien n'a été effacé").waitFor();
  await page.getByText('Réessayer').click();
  await page.getByText("rien n'a été effacé").waitFor();
  // Version 99 is still there after the start and the second try, so neither of them deleted the
  // database or made it anew.
  expect(await page.evaluate(() => indexedDB.databases())).toContainEqual({ name: 'preferences', version: 99 });
});
