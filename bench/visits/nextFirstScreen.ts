import { enterProfile } from '../../testing/enterProfile';
import type { Visit } from '../figure';

export default {
  title: 'first usable screen, later visits',
  limit: 600,
  async measure({ page, url, slowDown }) {
    await page.goto(url);
    await enterProfile(page);
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.goto(`${url}/icon.svg`);
    await slowDown();
    const start = performance.now();
    await page.goto(url);
    await page.getByTestId('salutation_accueil').waitFor();
    return performance.now() - start;
  },
} satisfies Visit;
