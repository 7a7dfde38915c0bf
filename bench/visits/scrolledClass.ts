import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

export default {
  title: 'the longest still while 70 pupils scroll',
  limit: 100,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    await page.getByTestId('bouton_eleves').click();
    await page.getByTestId('liste_eleves_compacte').waitFor();
    await page.waitForTimeout(3000); // the marks of ten classes have come
    const finger = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints });
    await slowDown();
    const frames = page.evaluate(async () => {
      const times: number[] = [];
      const end = performance.now() + 5000;
      while (performance.now() < end) times.push(await new Promise(requestAnimationFrame));
      return times;
    });
    for (let swipe = 0; swipe < 5; swipe++) {
      await touch('touchStart', { x: 180, y: 600 });
      for (let y = 580; y > 150; y -= 20) await touch('touchMove', { x: 180, y });
      await touch('touchEnd');
    }
    const times = await frames;
    return Math.max(...times.slice(1).map((time, index) => time - times[index]!));
  },
} satisfies Visit;
