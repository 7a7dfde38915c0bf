import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { keepSchool, sampleSchool } from '../../testing/sampleSchool';
import type { Visit } from '../figure';

/** 70 pupils, a year of marks. */
export default {
  title: 'the results of a composition opened',
  limit: 500,
  async measure({ page, url, backend, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    const [[account] = ['']] = backend.data.accounts.entries();
    keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 70 } }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    await page.getByRole('button', { name: 'Élèves', exact: true }).click();
    await page.getByRole('tab', { name: 'Outils' }).click();
    const open = page.getByRole('button', { name: /^Résultats des compositions/ });
    // once seen, the marks of the class are on the phone
    await open.click();
    await page.getByText(/^Touchez un élève/).waitFor();
    await page.waitForTimeout(3000);
    await page.getByRole('button', { name: 'Retour' }).last().click();
    await slowDown();
    // timed by the page itself: Playwright looks twice before it taps
    return open.evaluate(async (button: HTMLElement) => {
      const start = performance.now();
      button.click();
      const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
      while (!document.querySelector('ul[aria-label="Élèves"]')) await frame();
      await frame();
      return performance.now() - start;
    });
  },
} satisfies Visit;
