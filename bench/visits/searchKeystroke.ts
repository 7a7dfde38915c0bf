import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

/** Ten classes, and one letter more in a search that finds hundreds of pupils. */
export default {
  title: 'a keystroke in the search, shown',
  limit: 100,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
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
