import type { Page } from 'playwright-core';

/** On an empty phone: fills in the first screen, passes over what is new and agrees to share, up to the home screen. */
export async function enterProfile(page: Page, school = 'EPP Plateau 1'): Promise<void> {
  const choose = async (list: string, value: string) => {
    await page.getByLabel(list).click();
    await page.getByRole('option', { name: value }).click();
  };
  await page.getByLabel('Nom et prénoms', { exact: true }).fill('KOFFI Awa');
  await choose('Classe tenue', 'CM1');
  await choose('Année scolaire', '2026-2027');
  await page.getByLabel('École').fill(school);
  await page.getByRole('button', { name: 'Enregistrer' }).click();
  // One comes after the other; on a slow phone the second comes first.
  await Promise.all([
    page.getByTestId('bienvenue_passer').click(),
    page.getByRole('button', { name: "J'accepte" }).click(),
  ]);
  await page.getByTestId('salutation_accueil').waitFor();
}

/** Before the first screen that holds pupils' data. */
export async function acceptConditions(page: Page): Promise<void> {
  await page.getByLabel("J'ai lu et compris").check();
  const accept = page.getByRole('button', { name: 'Accepter et continuer' });
  await accept.click();
  // it lies where « Mes classes » was touched: on a fast machine the first click may come too soon to count
  await accept.waitFor({ state: 'detached', timeout: 2000 }).catch(() => accept.click());
}
