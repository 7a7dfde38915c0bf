/*
 * Keeps one banner among the navigator's for as long as data or the application lacks room. Both
 * sources lead to `tell`, which works out the whole state afresh, so their order does not matter.
 */
import { createElement } from 'react';
import type { App } from '../app';

/**
 * Also how `tell` finds its own banner among the others.
 */
const key = 'plein';

/** Whoever works online notices nothing, until the day without network. */
export function watchRoom({ api, navigator: { banners }, platform: { updates } }: App): void {
  const needed = () => (updates.lacksRoom?.what === 'application' ? updates.lacksRoom.bytes : undefined);
  const isFull = () => api.missing.has() || needed() !== undefined;
  const tell = async () => {
    // Without a lack the import is skipped and `loaded` is false.
    const loaded = isFull() && (await import('./FullPhoneBanner'));
    const others = banners.value.filter((banner) => banner.key !== key);
    // there may be room by now
    if (loaded && isFull()) {
      const about = { key, lacksData: api.missing.has(), needed: needed() };
      banners.value = [...others, createElement(loaded.FullPhoneBanner, about)];
    } else if (others.length < banners.value.length) banners.value = others;
  };
  api.missing.scopes.subscribe(() => void tell());
  updates.onChange(() => void tell());
  void tell();
}
