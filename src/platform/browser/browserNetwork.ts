/*
 * Passes requests to the browser's `fetch` and relays its online state; `onChange` tells of later
 * changes only, so read `connected` for the start.
 */
import type { Network } from '../platform';

export const browserNetwork: Network = {
  fetch: (request) => fetch(request),
  get connected() {
    return navigator.onLine;
  },
  onChange(listener) {
    const changed = () => listener(navigator.onLine);
    addEventListener('online', changed);
    addEventListener('offline', changed);
    return () => {
      removeEventListener('online', changed);
      removeEventListener('offline', changed);
    };
  },
};
