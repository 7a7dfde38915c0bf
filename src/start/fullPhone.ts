import { createElement } from 'react';
import type { App } from '../app';

const key = 'plein';

/** Whoever works online notices nothing, until the day without network. */
export function watchRoom({ api: { missing }, navigator: { banners } }: Pick<App, 'api' | 'navigator'>): void {
  const tell = async () => {
    const { FullPhoneBanner } = await import('./FullPhoneBanner');
    const others = banners.value.filter((banner) => banner.key !== key);
    banners.value = missing.has() ? [...others, createElement(FullPhoneBanner, { key })] : others;
  };
  missing.scopes.subscribe(() => void tell());
  if (missing.has()) void tell();
}
