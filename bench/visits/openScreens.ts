import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

/** Each for the first time since the start: the buttons that lead there, and what tells that it is shown. */
const openings: readonly (readonly [ways: readonly string[], sign: string])[] = [
  [['Mes classes'], '[data-testid="bandeau_classe"]'],
  [['Réglages'], '[data-testid="carte_espace_scolaire"]'],
  [['Rechercher'], '[data-testid="recherche_champ"]'],
  [['Menu'], '[data-testid="menu_icone_application"]'],
  // a sheet, and a dialog
  [['Réglages', 'Établissement actif'], '[role="dialog"]'],
  [['Mes classes', 'Ajouter une classe'], '[role="dialog"]'],
];

export default {
  title: 'the slowest page, sheet or dialog, opened',
  limit: 200,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.reload();
    await page.getByTestId('salutation_accueil').waitFor();
    await page.waitForTimeout(6000); // what begins behind the first screen has ended
    await slowDown();
    const times = await page.evaluate(async (all) => {
      const wait = (time: number) => new Promise((next) => setTimeout(next, time));
      const isSeen = (element: Element) => element.checkVisibility() && !element.closest('[inert]');
      const result: [string, number][] = [];
      for (const [ways, sign] of all) {
        for (const [index, way] of ways.entries()) {
          const button = [...document.querySelectorAll('button')].find(
            (one) => (one.ariaLabel ?? one.textContent).trim().startsWith(way) && isSeen(one),
          )!;
          const isShown = () => [...document.querySelectorAll(sign)].some(isSeen);
          if (index === ways.length - 1) result.push([way, await timeOpening(button, isShown)]);
          else button.click();
          await wait(1500);
        }
        for (const _ of ways) {
          history.back();
          await wait(1500);
        }
      }
      return result;
    }, openings);
    if (process.env['DETAILS']) console.log(times.map(([way, time]) => `${way} ${time.toFixed(0)}`).join(' · '));
    return Math.max(...times.map(([, time]) => time));
  },
} satisfies Visit;
