import type { Visit } from '../figure';

export default {
  title: 'first usable screen, first visit',
  limit: 1500,
  async measure({ page, url, slowDown }) {
    await page.goto(`${url}/icon.svg`);
    await slowDown();
    const start = performance.now();
    await page.goto(url);
    await page.getByText('Mon profil').waitFor();
    return performance.now() - start;
  },
} satisfies Visit;
