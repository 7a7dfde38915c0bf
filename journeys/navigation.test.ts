import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { startGallery } from './browser';

const { browser, url } = await startGallery();

let page: Page;
let faults: string[];
beforeEach(async () => {
  page = await browser.newPage({ viewport: { width: 360, height: 740 } });
  page.setDefaultTimeout(40_000);
  faults = [];
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  page.on('pageerror', (error) => faults.push(error.message));
  await page.goto(`${url}/?only=Navigation`);
});
afterEach(() => page.close());

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
const seen = (text: string) => page.getByText(text, { exact: true }).waitFor();
const height = () => page.evaluate(() => (history.state as { height?: number } | null)?.height ?? 0);

test('whoever opens something gets its answer, however it was closed', async () => {
  await tap('Question');
  await tap('Supprimer');
  await seen('Réponse : true');
  await tap('Feuille');
  await page.goBack();
  await seen('Réponse : undefined');
  await tap('Page');
  await seen('Fiche 1');
  await page.goBack();
  await seen('Réponse : revenu');
  await tap('Page');
  await tap('Terminer');
  await tap('Fermer la fiche'); // two closes in one tap
  await seen('Réponse : terminé');
  await tap("Plus d'options");
  await page.getByRole('menu').press('End');
  await page.keyboard.press('Enter');
  await seen('Réponse : supprimer');
  await expect.poll(height).toBe(0);
  expect(faults).toEqual([]);
});

test('unsaved work is asked for by every way back, and kept', async () => {
  await tap('Page');
  await page.getByLabel('Nom').fill('Fractions');
  for (const goBack of [() => page.goBack(), () => tap('Retour'), () => tap('Accueil')]) {
    await goBack();
    await seen('Quitter sans enregistrer ?');
    await page.goBack(); // answers the question, not more
    await page.getByText('Quitter sans enregistrer ?').waitFor({ state: 'detached' });
    expect(await page.getByLabel('Nom').inputValue()).toBe('Fractions');
  }
  await tap('Autre fiche');
  await seen('Fiche 1 bis');
  await page.goBack();
  expect(await page.getByLabel('Nom').inputValue()).toBe('Fractions');
  await page.goBack();
  await tap('Quitter');
  await seen('Réponse : revenu');
  await expect.poll(height).toBe(0);
  expect(faults).toEqual([]);
});

test('a double tap opens one page or dialog, and presses nothing in it', async () => {
  await page.getByRole('button', { name: 'Page', exact: true }).dblclick();
  await page.getByRole('button', { name: 'Terminer' }).dblclick();
  await tap('Relire'); // a page above a dialog, which waits below
  await seen('Relecture');
  await page.keyboard.press('Escape');
  expect(await height()).toBe(3);
  await tap('Retour');
  await seen('La fiche est prête');
  await page.keyboard.press('Escape');
  await page.getByText('La fiche est prête').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Retour' }).press('Enter'); // a second tap there might come too soon to count
  await seen('Réponse : revenu');
});

test('after a tap that closes a dialog and opens a new tab, one back press leaves the page', async () => {
  await tap('Page');
  await tap('Terminer');
  await page.evaluate(() => addEventListener('click', () => open('about:blank'), { once: true }));
  const [opened] = await Promise.all([page.waitForEvent('popup'), tap('Continuer')]);
  await expect.poll(height).toBe(1);
  await opened.close();
  await page.goBack();
  await seen('Réponse : revenu');
});

test('after a reload the first screen is shown, and the next back leaves', async () => {
  const before = page.url();
  await page.goto(`${url}/?only=Buttons`);
  await page.goto(before);
  await tap('Page');
  await tap('Autre fiche');
  await seen('Fiche 1 bis');
  await page.reload();
  await seen('Galerie');
  await expect.poll(height).toBe(0);
  await tap('Page');
  await tap('Retour');
  await seen('Réponse : revenu');
  await expect.poll(height).toBe(0);
  await page.goBack();
  expect(page.url()).toContain('Buttons');
});

test('a screen that does not come says so, and comes on a second try', async () => {
  let offline = true;
  await page.route('**/FormPage*.js', (route) => (offline ? route.abort() : route.continue()));
  await tap('Page');
  await seen("Cet écran n'a pas pu s'ouvrir");
  offline = false;
  await tap('Réessayer');
  await seen('Fiche 1');
  expect(await height()).toBe(1);
});
