/*
 * Follows one phone through several class pages and checks that each tool opened from a page names
 * that page's class. The sample school is put into the backend after the profile is entered and
 * before « Mes classes » is opened. CE2 A is reached through a notification, then a remedial class
 * is created and opened above it, and going back must find CE2 A again.
 */
import { expect, test } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { inSight, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

test('a class page works for its class, whichever was opened before or above it', async () => {
  const { page, faults } = await browser.newPhone();
  const { url, backend, stop } = await startApplicationServer();
  await page.goto(url);
  await enterProfile(page);
  // The sizes differ, so the count in a notification tells which class it is about.
  const sample = sampleSchool({ classes: { CM1: 8, CE2: 5 } });
  const [, other] = sample.classes;
  // Parents' numbers are given to the first class alone, which makes the notification speak of the
  // 5 pupils of CE2.
  const pupils = sample.pupils.map((pupil) => ({
    ...pupil,
    contacts: pupil.classroom_id === other!.classroom_id ? '' : '0701020304',
  }));
  keepSchool(backend.data, firstAccount(backend.data), { ...sample, pupils, marks: [] });
  const tap = (name: string | RegExp) => inSight(page.getByRole('button', { name })).click();
  const title = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
  /** Opens a tool of the class page, reads what its header says, and comes back. */
  const headerOf = async (tab: 'Outils' | 'Documents', row: RegExp, name: string) => {
    await page.getByRole('tab', { name: tab }).click();
    await tap(row);
    // The class page has a header too: reading before the tool's title has come could return the
    // wrong one.
    await title(name);
    const text = await inSight(page.locator('header')).innerText();
    await inSight(page.getByRole('button', { name: 'Retour' })).click();
    await title('Détail de la classe');
    return text;
  };
  // The elements are awaited in turn, as they must be: all four drive the same page.
  const tools = async () => [
    await headerOf('Outils', /^Registre d'appel/, "Registre d'appel"),
    await headerOf('Outils', /^Groupes d'EPS/, "Groupes d'EPS"),
    await headerOf('Documents', /^Tableau récapitulatif/, 'Tableau récapitulatif'),
    await headerOf('Documents', /^Distribution des kits/, 'Distribution des kits'),
  ];

  await tap(/^Mes classes$/);
  await acceptConditions(page);
  // CM1 A is the class shown here before CE2 A is opened by another way, so a tool that kept to
  // the earlier class would fail below.
  await page.getByTestId('bandeau_classe').getByText('CM1 A').waitFor();
  await page.goBack();
  await tap(/^Notifications/);
  await tap(/^5 élèves sans numéro de parent/);
  await tap('Ouvrir la classe');
  await title('Détail de la classe');
  for (const header of await tools()) expect(header).toContain('CE2 A');

  await page.getByRole('tab', { name: 'Outils' }).click();
  await tap(/^Remédiation PNAPAS/);
  await title('Remédiation PNAPAS'); // until it has come, the page of the class has « Groupes d'EPS »
  await tap(/^Groupes/);
  await tap('Créer une classe de remédiation');
  await page.getByLabel('Nom de la classe').fill('Lecture du soir');
  await tap('Créer la classe');
  await tap('Ouvrir la classe');
  await title('Détail de la classe');
  expect(await headerOf('Outils', /^Registre d'appel/, "Registre d'appel")).toContain('Lecture du soir');
  // Three steps back lead from the new class's page to that of CE2 A, whose tools must not have
  // kept « Lecture du soir ».
  for (let screen = 0; screen < 3; screen++) await page.goBack();
  for (const header of await tools()) expect(header).toContain('CE2 A');
  expect(faults).toEqual([]);
  await stop();
});
