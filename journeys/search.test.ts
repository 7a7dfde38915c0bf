import { expect, test } from 'vitest';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import { keptOffline, inSight, startApplicationServer, startBrowser } from './browser';

const browser = await startBrowser();

test('the pupils come once the conditions are accepted, and are found without network', async () => {
  const { page, context, faults } = await browser.newPhone();
  const { url, backend, stop } = await startApplicationServer();
  const tap = (name: string) => inSight(page.getByRole('button', { name, exact: true })).click();
  await page.goto(url);
  await enterProfile(page);
  const sample = sampleSchool({ classes: { CM2: 4 } });
  keepSchool(backend.data, firstAccount(backend.data), sample);
  await tap('Mes classes');
  await tap('Annuler');
  await tap('Mes classes');
  await acceptConditions(page);
  await page.getByTestId('bandeau_classe').getByText('CM2 A').waitFor();
  await page.reload();
  await tap('Mes classes');
  await page.getByTestId('bandeau_classe').getByText('CM2 A').waitFor();
  await tap('Accueil');

  await keptOffline(page);
  await context.setOffline(true);
  const { nom, prenoms, matricule } = sample.pupils.find((pupil) => pupil.matricule)!;
  await tap('Rechercher');
  await page.getByTestId('recherche_champ').fill(`${matricule!.toLowerCase()} ${prenoms}`);
  await page.getByRole('button', { name: `${nom} ${prenoms}` }).click();
  await page.getByRole('heading', { name: "Modifier l'élève" }).waitFor();
  await expect.poll(() => page.getByLabel('Prénoms').inputValue()).toBe(prenoms);
  expect(faults).toEqual([]);
  await stop();
});
