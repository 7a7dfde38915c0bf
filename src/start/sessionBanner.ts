import { createElement } from 'react';
import type { App } from '../app';

/** The banner's code is fetched when the backend first says that the account is not open here. */
export function showSessionBanner({ navigator, session }: App): void {
  const { sessionElsewhere, accountDisconnected } = session;
  const show = async () => {
    if (!(sessionElsewhere.value || accountDisconnected.value)) return;
    const { SessionBanner } = await import('../features/account');
    const { banners } = navigator;
    if (!banners.value.some(({ key }) => key === 'session'))
      banners.value = [createElement(SessionBanner, { key: 'session' }), ...banners.value];
  };
  for (const flag of [sessionElsewhere, accountDisconnected]) flag.subscribe(() => void show());
  void show(); // the first answer may have come before
}
