import { systemRandom } from '../../src/core/random';
import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { keepSchool, sampleSchool } from '../../testing/sampleSchool';
import type { Visit } from '../figure';

/** Ten classes, and one letter more in a search that finds hundreds of pupils. */
export default {
  title: 'a keystroke in the search, shown',
  limit: 100,
  async measure({ page, url, backend, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    const [[account] = ['']] = backend.data.accounts.entries();
    const levels = ['PS', 'MS', 'GS', 'CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'];
    for (const classes of [Object.fromEntries(levels.map((level) => [level, 70])), { CM2: 70 }])
      keepSchool(backend.data, account, sampleSchool({ classes, random: systemRandom }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    await page.getByTestId('bandeau_classe').waitFor();
    await page.getByRole('button', { name: 'Accueil', exact: true }).click();
    await page.getByRole('button', { name: 'Rechercher', exact: true }).click();
    const field = page.getByTestId('recherche_champ');
    await field.fill('ou');
    await page.getByText(/^Élèves \(/).waitFor();
    await slowDown();
    return field.evaluate(async (input: HTMLInputElement) => {
      const value = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
      const results = () => input.closest('main')!.textContent;
      const times: number[] = [];
      for (const text of ['kou', 'kouad', 'kou', 'ko', 'kon']) {
        const [start, before] = [performance.now(), results()];
        value.set!.call(input, text); // past React, as the keyboard does
        input.dispatchEvent(new InputEvent('input', { bubbles: true }));
        while (results() === before) await new Promise((next) => setTimeout(next));
        await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)));
        times.push(performance.now() - start);
      }
      return times.sort((a, b) => a - b)[2]!;
    });
  },
} satisfies Visit;
