import type { Visit } from '../figure';
import { startWithTenClasses } from '../tenClasses';

export default {
  title: 'a class of 70 pupils, opened',
  limit: 500,
  async measure(phone) {
    await startWithTenClasses(phone);
    const { page, slowDown } = phone;
    await page.getByRole('button', { name: 'Mes classes', exact: true }).click();
    const open = page.getByTestId('bouton_eleves');
    await open.waitFor();
    await page.waitForTimeout(3000); // the marks of ten classes have come
    await slowDown();
    return open.evaluate((button: HTMLElement) =>
      timeOpening(button, () => document.querySelector('[data-testid=liste_eleves_compacte]') !== null),
    );
  },
} satisfies Visit;
