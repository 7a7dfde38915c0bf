import { enterProfile } from '../../testing/enterProfile';
import type { Visit } from '../figure';
import { timeLaterStart } from '../laterStart';

export default {
  title: 'first usable screen, later visits',
  limit: 600,
  async measure(phone) {
    const { page, url } = phone;
    await page.goto(url);
    await enterProfile(page);
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined));
    return timeLaterStart(phone);
  },
} satisfies Visit;
