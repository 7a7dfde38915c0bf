import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { keepSchool, sampleSchool } from '../../testing/sampleSchool';
import type { Visit } from '../figure';

export default {
  title: 'a class of 70 pupils, opened',
  limit: 500,
  async measure({ page, url, backend, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    const [[account] = ['']] = backend.data.accounts.entries();
    keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 70 } }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    const open = page.getByTestId('bouton_eleves');
    await open.waitFor();
    await page.waitForLoadState('networkidle');
    await slowDown();
    return open.evaluate(async (button: HTMLElement) => {
      const start = performance.now();
      button.click();
      while (!document.querySelector('[data-testid=liste_eleves_compacte]'))
        await new Promise((next) => setTimeout(next));
      await new Promise((shown) => requestAnimationFrame(() => setTimeout(shown)));
      return performance.now() - start;
    });
  },
} satisfies Visit;
