import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../../backend/sample/sampleSchool';
import type { Visit } from '../figure';

/** 70 pupils and up to twenty days, each a cell that reacts. */
export default {
  title: 'a month of the register, shown',
  limit: 500,
  async measure({ page, url, backend, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 70 } }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    await page.getByRole('button', { name: /^Registre d'appel/ }).click();
    await page.getByRole('radio', { name: 'Vue du mois' }).click();
    await page.getByRole('button', { name: 'Mois précédent' }).click();
    await page.getByRole('radio', { name: 'Appel du jour' }).click();
    await page.waitForTimeout(2000);
    await slowDown();
    // timed by the page itself: Playwright looks twice before it taps
    return page.getByRole('radio', { name: 'Vue du mois' }).evaluate(async (tab: HTMLElement) => {
      const start = performance.now();
      tab.click();
      const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
      while (!document.querySelector('[data-testid="registre_mois"]')) await frame();
      await frame();
      return performance.now() - start;
    });
  },
} satisfies Visit;
