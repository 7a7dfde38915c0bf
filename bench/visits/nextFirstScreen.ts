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
    // The page itself notes the time: whoever looks from outside takes some of the slow phone's own.
    await page.addInitScript(() => {
      const look = () => {
        if (document.querySelector('[data-testid=salutation_accueil]')) setTimeout(() => performance.mark('usable'));
        else requestAnimationFrame(look);
      };
      requestAnimationFrame(look);
    });
    await slowDown();
    await page.goto(url);
    await page.waitForTimeout(2000);
    return page.evaluate(() => performance.getEntriesByName('usable')[0]!.startTime);
  },
} satisfies Visit;
