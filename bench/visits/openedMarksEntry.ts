import { acceptConditions, enterProfile } from '../../testing/enterProfile';
import { firstAccount, keepSchool, sampleSchool } from '../../backend/sample/sampleSchool';
import type { Visit } from '../figure';
import { knowOpenings } from '../opening';

export default {
  title: 'the entry of marks opened',
  limit: 500,
  async measure({ page, url, backend, slowDown }) {
    await knowOpenings(page);
    await page.goto(url);
    await enterProfile(page);
    keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CP2: 70 } }));
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await acceptConditions(page);
    await page
      .getByTestId('bandeau_classe')
      .getByRole('button', { name: /élèves/ })
      .click();
    await page.getByRole('tab', { name: 'Outils' }).click();
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    await page.waitForTimeout(5000); // the marks of the class come in the background
    await slowDown();
    return page
      .getByRole('button', { name: /^Saisie des notes/ })
      .evaluate((button: HTMLElement) =>
        timeOpening(button, () => document.querySelector('[data-testid=e0]') !== null),
      );
  },
} satisfies Visit;
