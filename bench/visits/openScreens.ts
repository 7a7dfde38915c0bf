import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

/** From the home screen, each for the first time since the start: the button, and what tells that its screen is there. */
const screens = {
  'Mes classes': '[data-testid="bandeau_classe"]',
  Réglages: '[data-testid="carte_espace_scolaire"]',
  Rechercher: '[data-testid="recherche_champ"]',
  Menu: '[data-testid="menu_icone_application"]',
};

export default {
  title: 'the slowest of the main screens, opened',
  limit: 500,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.reload();
    await page.getByTestId('salutation_accueil').waitFor();
    await page.waitForTimeout(6000); // what begins behind the first screen has ended
    await slowDown();
    const times = await page.evaluate(async (all) => {
      const result: Record<string, number> = {};
      for (const [name, sign] of Object.entries(all)) {
        const button = [...document.querySelectorAll('button')].find(
          (one) => (one.ariaLabel ?? one.textContent).trim() === name && one.checkVisibility(),
        )!;
        const start = performance.now();
        button.click();
        while (!document.querySelector(sign)?.checkVisibility()) await new Promise((next) => setTimeout(next));
        await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)));
        result[name] = performance.now() - start;
        history.back();
        await new Promise((next) => setTimeout(next, 1500));
      }
      return result;
    }, screens);
    return Math.max(...Object.values(times));
  },
} satisfies Visit;
