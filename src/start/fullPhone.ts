import { createElement } from 'react';
import type { App } from '../app';

const key = 'plein';

/** Whoever works online notices nothing, until the day without network. */
export function watchRoom({ api, navigator: { banners }, platform: { updates } }: App): void {
  const tell = async () => {
    const lacksData = api.missing.has();
    const needed = updates.lacksRoom?.what === 'application' ? updates.lacksRoom.bytes : undefined;
    const isShown = banners.value.some((banner) => banner.key === key);
    if (!lacksData && needed === undefined && !isShown) return;
    const { FullPhoneBanner } = await import('./FullPhoneBanner');
    const others = banners.value.filter((banner) => banner.key !== key);
    const isFull = lacksData || needed !== undefined;
    banners.value = isFull ? [...others, createElement(FullPhoneBanner, { key, lacksData, needed })] : others;
  };
  api.missing.scopes.subscribe(() => void tell());
  updates.onChange(() => void tell());
  void tell();
}
