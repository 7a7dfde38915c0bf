/*
 * Shows a banner while the phone's day is impossible, looking once at the start and again at each
 * resume.
 */
import { createElement } from 'react';
import type { App } from '../app';
import { isImpossibleDay } from '../core/clock';

const key = 'date';

/** Every call of the register and every document would get the wrong day. */
export async function watchPhoneDate({
  navigator,
  platform: { clock, lifecycle },
}: Pick<App, 'navigator' | 'platform'>): Promise<void> {
  const { banners } = navigator;
  const check = async () => {
    const today = clock.today();
    const isWrong = isImpossibleDay(today);
    // With a right day and no banner to remove, the banner's code is not fetched.
    if (!isWrong && !banners.value.some((banner) => banner.key === key)) return;
    const { WrongDateBanner } = await import('./WrongDateBanner');
    // Read after the import, so that banners added meanwhile are kept.
    const others = banners.value.filter((banner) => banner.key !== key);
    banners.value = isWrong ? [...others, createElement(WrongDateBanner, { key, today })] : others;
  };
  lifecycle.onResumed(() => void check());
  await check();
}
