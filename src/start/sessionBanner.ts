import { createElement } from 'react';
import type { App } from '../app';

/** The banner's code is fetched when the backend first says that the account is not open here. */
export function showSessionBanner({ navigator, session }: App): void {
  const { sessionElsewhere, accountDisconnected } = session;
  const show = async () => {
    if (navigator.banner.value || !(sessionElsewhere.value || accountDisconnected.value)) return;
    const { SessionBanner } = await import('../features/account');
    navigator.banner.value = createElement(SessionBanner);
  };
  for (const flag of [sessionElsewhere, accountDisconnected]) flag.subscribe(() => void show());
}
