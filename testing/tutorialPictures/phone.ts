import type { Locator, Page } from 'playwright-core';
import type { Backend } from '../../backend/backend';
import type { Level } from '../../src/core/levels';
import { acceptConditions } from '../enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../../backend/sample/sampleSchool';

export type Frame = Locator | readonly Locator[];
/** Of the screen as it is; `frames` are what the steps that use the picture show, in the order of the catalogue. */
export type TakePicture = (name: string, ...frames: Frame[]) => Promise<void>;
/** Begins on the home screen of a teacher without classes. */
export type Scene = (page: Page, picture: TakePicture, backend: Backend) => Promise<void>;

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
export const tab = (page: Page, name: string) => page.getByRole('tab', { name }).last();

/** « Mes classes », with a class of 32 pupils and their marks. */
export async function openClasses(page: Page, backend: Backend, level: Level = 'CM2'): Promise<Locator> {
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { [level]: 32 } }));
  await button(page, 'Mes classes').click();
  await acceptConditions(page);
  const card = page.getByTestId('bandeau_classe');
  await card.waitFor();
  return card;
}

/** From the home screen. */
export async function openFound(page: Page, text: string, name: string | RegExp): Promise<void> {
  await button(page, 'Rechercher').click();
  await page.getByTestId('recherche_champ').fill(text);
  await button(page, name).click();
}
