import { systemRandom } from '../src/core/random';
import { acceptConditions, enterProfile } from '../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../backend/sample/sampleSchool';
import type { BenchPhone } from './figure';
import { knowOpenings } from './opening';

/** On the home screen of a teacher with ten classes of 70 pupils, whose conditions are accepted. */
export async function startWithTenClasses({ page, url, backend }: BenchPhone): Promise<void> {
  await knowOpenings(page);
  await page.goto(url);
  await enterProfile(page);
  const levels = ['PS', 'MS', 'GS', 'CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'];
  for (const classes of [Object.fromEntries(levels.map((level) => [level, 70])), { CM2: 70 }])
    keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes, random: systemRandom }));
  await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
  await acceptConditions(page);
  await page.getByTestId('bandeau_classe').waitFor();
  await page.getByRole('radio', { name: /^CM2/ }).first().click();
  await page.getByRole('button', { name: 'Accueil', exact: true }).click();
}
