import type { BenchPhone } from './figure';

/** Until the home screen can be used, on a phone that has the application already. */
export async function timeLaterStart({ page, url, slowDown }: BenchPhone): Promise<number> {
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
}
