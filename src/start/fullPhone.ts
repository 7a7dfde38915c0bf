import { createElement } from 'react';
import type { App } from '../app';

const key = 'plein';

/** Whoever works online notices nothing, until the day without network. */
export function watchRoom({ api, navigator: { banners } }: Pick<App, 'api' | 'navigator'>): void {
  const tell = async () => {
    const { FullPhoneBanner } = await import('./FullPhoneBanner');
    const others = banners.value.filter((banner) => banner.key !== key);
    banners.value = api.isFull.value ? [...others, createElement(FullPhoneBanner, { key })] : others;
  };
  api.isFull.subscribe(() => void tell());
  if (api.isFull.value) void tell();
}
