import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

const pupils = 'ul[aria-label="Élèves"]';
/** From the tools of a class of 70, each for the first time since the start: the button, and what tells that its screen is there. */
const screens: readonly (readonly [button: string, sign: string])[] = [
  ['Résultats des compositions', pupils],
  ['Composition mensuelle', pupils],
  ['Statistiques de la classe', '[data-testid="menu_statistiques"]'],
  ['Notes et relevés', pupils],
  // a pupil of that list
  ['', '[data-testid="bilan_annuel"]'],
];

export default {
  title: 'the slowest screen of results, opened',
  limit: 500,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.waitForTimeout(12_000); // the marks of all classes arrive in the background
    await page.reload();
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await page
      .getByTestId('bandeau_classe')
      .getByRole('button', { name: /élèves/ })
      .click();
    await page.getByRole('tab', { name: 'Outils' }).click();
    await page.waitForTimeout(6000);
    await slowDown();
    const times = await page.evaluate(async (all) => {
      const seen = (selector: string) =>
        [...document.querySelectorAll<HTMLElement>(selector)].filter((element) => !element.closest('[inert]'));
      const result: number[] = [];
      for (const [name, sign] of all) {
        const button = seen(name ? 'button' : 'ul[aria-label="Élèves"] button').find((one) =>
          one.textContent.startsWith(name),
        )!;
        result.push(await timeOpening(button, () => seen(sign).length > 0));
        // the teacher reads; meanwhile the phone asks for fresher marks
        await new Promise((next) => setTimeout(next, 5000));
        if (name === 'Notes et relevés') continue;
        history.back();
        await new Promise((next) => setTimeout(next, 1500));
      }
      return result;
    }, screens);
    if (process.env['DETAILS'])
      console.log(screens.map(([name], place) => `${name || 'Un élève'} ${times[place]!.toFixed(0)}`).join(' · '));
    return Math.max(...times);
  },
} satisfies Visit;
