import type { Page } from 'playwright-core';

declare global {
  /** Taps, and gives the milliseconds until the first frame that shows what is awaited has been painted. */
  var timeOpening: (button: HTMLElement, isShown: () => boolean) => Promise<number>;
}

/** `timeOpening` stands in every page from here on: timed by the page itself, since Playwright looks twice before it taps. */
export const knowOpenings = (page: Page): Promise<unknown> =>
  page.addInitScript(() => {
    window.timeOpening = async (button, isShown) => {
      const start = performance.now();
      button.click();
      do await new Promise(requestAnimationFrame);
      while (!isShown());
      await new Promise((painted) => setTimeout(painted));
      return performance.now() - start;
    };
  });
