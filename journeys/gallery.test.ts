import { expect, test } from 'vitest';
import { startGallery } from './browser';

const { browser, url } = await startGallery();

/** Look at `dist-gallery/light.png` and `dark.png` after the tests. */
test.each([
  ['light', 360, 1, 1],
  ['dark', 360, 1, 1],
  ['light', 320, 1.3, 1],
  ['light', 320, 1.4, 1.5],
])('every shared part, %s, %i px wide, texts at %f on a phone at %f', async (theme, width, scale, phoneScale) => {
  const page = await browser.newPage({ viewport: { width, height: 740 } });
  const faults: string[] = [];
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  page.on('pageerror', (error) => faults.push(error.message));
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setEmulatedOSTextScale', { scale: phoneScale });
  await page.goto(`${url}/?theme=${theme}&scale=${scale}`);
  await page.getByText('Galerie').waitFor();
  await page.evaluate(() => document.fonts.ready);

  const home = page.locator('#root [tabindex="-1"]').first();
  // Whatever is wider than the phone pushes out of its section.
  const tooWide = await home
    .locator('section')
    .evaluateAll((sections) =>
      sections.filter((section) => section.scrollWidth > section.clientWidth).map((section) => section.textContent),
    );
  expect(tooWide).toEqual([]);
  expect(faults).toEqual([]);
  if (scale === 1) {
    await page.setViewportSize({ width, height: await home.evaluate((layer) => layer.scrollHeight) });
    await page.screenshot({ path: `dist-gallery/${theme}.png` });
  }
  await page.close();
});
