/*
 * Checks that what a teacher has typed but not yet saved survives what comes in between: a version
 * that the backend refuses, a tap beside the form, the back button or another choice. Each test
 * opens its class on a new phone with a server of its own, so the versions demanded in one don't
 * reach the other, and has to stop that server at its end.
 */
import { expect, test } from 'vitest';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { inSight, keptOffline, openMarksEntry, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

/**
 * Opens the application up to the class, which is put straight into the data of the backend rather
 * than typed in. It comes without marks, so those read later were entered by the test.
 */
async function openClass() {
  const { page, faults } = await browser.newPhone({ hasTouch: true });
  const { url, backend, stop } = await startApplicationServer();
  await page.goto(url);
  await enterProfile(page);
  keepSchool(backend.data, firstAccount(backend.data), { ...sampleSchool({ classes: { CM1: 8 } }), marks: [] });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  await page.getByTestId('bandeau_classe').waitFor();
  return { page, faults, backend, stop };
}

test('a version that is refused while a mark is typed waits until the mark is kept', async () => {
  const { page, backend, stop } = await openClass();
  await openMarksEntry(page);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.getByTestId(`touche_${key}`).tap();
  };
  await keptOffline(page); // else the search for a new version waits for this one
  await page.context().setOffline(true);
  // The 15 is finished by "suivant" and waits for the network, while the 12 is still being typed.
  await press('1', '5', 'suivant', '1', '2');
  backend.versions = { minimumBuild: 1_000_000 };
  // The wait is set up while the phone is offline, so the first refusal after the network returns
  // can't be missed.
  const refused = page.waitForResponse((response) => response.status() === 426);
  await page.context().setOffline(false);
  await refused; // the answer to the mark before
  // A count is taken at once and doesn't wait. The pause gives the blocking screen time to appear
  // if it came too early.
  await page.waitForTimeout(300);
  const blocking = page.getByTestId('ecran_maj_bloquante');
  expect(await blocking.count()).toBe(0);
  // This keeps the 12, and with nothing left half typed the blocking screen may come.
  await press('suivant');
  await blocking.waitFor();
  // Not before the tap: the screen goes by itself as soon as the backend takes this version again.
  page.on('request', (request) => request.isNavigationRequest() && (backend.versions = {}));
  // The request for the page that this tap causes makes the backend accept the version again, so
  // the reloaded application can start.
  await page.getByRole('button', { name: "Recharger l'application" }).click();
  await blocking.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await openMarksEntry(page);
  const entered = await page.getByTestId(/^e\d$/).allInnerTexts();
  // The mark is the last line of each pupil's text. Both are there after the reload, the one sent
  // late and the one that was still being typed.
  expect(entered.slice(0, 2).map((line) => line.split('\n').at(-1))).toEqual(['15', '12']);
  await stop();
});

test('a tap beside a form, the back button and another choice ask before a text is dropped', async () => {
  const { page, faults, stop } = await openClass();
  const seen = (text: string) => page.getByText(text, { exact: true }).waitFor();
  await page.getByRole('button', { name: 'Ajouter une classe' }).first().click();
  const name = page.getByLabel('Nom de la classe');
  await name.fill('CM1 B');
  await page.waitForTimeout(500); // a tap right after the opening is taken for the second half of a double tap
  // Both ways out meet the same open form: "Rester" must leave the text in place, and the second
  // round relies on that.
  for (const leave of [() => page.touchscreen.tap(4, 4), () => page.goBack()]) {
    await leave();
    await seen('Quitter sans enregistrer ?');
    await page.getByRole('button', { name: 'Rester' }).click();
    // Without this wait, the next round could take the question that is still leaving for its own.
    await page.getByText('Quitter sans enregistrer ?').waitFor({ state: 'detached' });
    expect(await name.inputValue()).toBe('CM1 B');
  }
  // "Annuler" closes the form without the question, although the name is still in it.
  await page.getByRole('button', { name: 'Annuler' }).click(); // one short text
  await name.waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Accueil', exact: true }).click();
  await page.getByRole('button', { name: 'Répartition mensuelle', exact: true }).click();
  await page.getByTestId('tout_developper').click();
  await inSight(page.getByRole('textbox')).fill('Notre texte');
  await page.getByTestId('parametres_resumes').click();
  const month = page.getByRole('combobox').first();
  // Kept to show later that the choice went through once the text was given up.
  const before = await month.innerText();
  await month.click();
  // Choosing the month already shown would change nothing, and nothing would be asked.
  await page.getByRole('option', { selected: false }).first().click();
  await page.getByRole('option').first().waitFor({ state: 'detached' }); // and with the list all that stood above it
  await page.getByRole('button', { name: 'Abandonner' }).click();
  await expect.poll(() => month.innerText()).not.toBe(before);
  expect(faults).toEqual([]);
  await stop();
});
