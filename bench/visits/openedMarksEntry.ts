import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { keepSchool, sampleSchool } from '../../testing/sampleSchool';
import type { Visit } from '../figure';

export default {
  title: 'the entry of marks opened',
  limit: 500,
  async measure({ page, url, backend, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    const [[account] = ['']] = backend.data.accounts.entries();
    keepSchool(backend.data, account, sampleSchool({ classes: { CP2: 70 } }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    await page.getByRole('button', { name: 'Élèves', exact: true }).click();
    await page.getByRole('tab', { name: 'Outils' }).click();
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.waitForTimeout(5000); // the marks of the class come in the background
    await slowDown();
    // timed by the page itself: Playwright looks twice before it taps
    return page.getByRole('button', { name: /^Saisie des notes/ }).evaluate(async (button: HTMLElement) => {
      const start = performance.now();
      button.click();
      while (!document.querySelector('[data-testid=e0]'))
        await new Promise((resolve) => requestAnimationFrame(resolve));
      return performance.now() - start;
    });
  },
} satisfies Visit;
