import { createElement } from 'react';
import type { App } from '../app';

/** No phone had the application before. */
const firstDay = '2026-08-01';
const key = 'date';

/** A cheap phone whose battery ran empty begins again years ago, and every call of the register would get that day. */
export async function watchPhoneDate({
  navigator,
  platform: { clock, lifecycle },
}: Pick<App, 'navigator' | 'platform'>): Promise<void> {
  const { banners } = navigator;
  const check = async () => {
    const today = clock.today();
    const isWrong = today < firstDay;
    if (!isWrong && !banners.value.some((banner) => banner.key === key)) return;
    const { WrongDateBanner } = await import('./WrongDateBanner');
    const others = banners.value.filter((banner) => banner.key !== key);
    banners.value = isWrong ? [...others, createElement(WrongDateBanner, { key, today })] : others;
  };
  lifecycle.onResumed(() => void check());
  await check();
}
