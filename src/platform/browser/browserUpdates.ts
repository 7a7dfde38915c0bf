import { Listeners } from '../../core/listeners';
import type { Release, Updates } from '../platform';

/**
 * Keeps the whole application on the phone. Call `keepOffline` after the first screen: the service worker then fetches
 * all files, and after a cut goes on with those that are missing.
 */
export function browserUpdates(): { updates: Updates; keepOffline(): void } {
  const versions = new Listeners();
  let registration: ServiceWorkerRegistration | undefined;
  let retryAfter = 10_000;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const keepOffline = () => {
    clearTimeout(retry);
    retry = undefined;
    navigator.serviceWorker.register('/service-worker.js').then((registered) => {
      registration = registered;
      watch(registered.installing);
      registered.onupdatefound = () => watch(registered.installing);
      if (registered.waiting) versions.tell(); // fetched by an earlier page
    }, tryLater);
  };
  const tryLater = () => {
    clearTimeout(retry);
    retry = setTimeout(keepOffline, retryAfter);
    retryAfter = Math.min(retryAfter * 2, 30 * 60_000);
  };
  const watch = (worker: ServiceWorker | null) => {
    worker?.addEventListener('statechange', () => {
      if (worker.state === 'redundant' && !registration?.active) tryLater();
      if (registration?.active) versions.tell();
    });
    if (worker && registration?.active) versions.tell();
  };
  addEventListener('online', () => retry !== undefined && keepOffline());

  return {
    keepOffline() {
      void navigator.storage.persist(); // else the browser may clear it all when the phone fills up
      if ('serviceWorker' in navigator) keepOffline(); // some private windows have none
    },
    updates: {
      get ready() {
        return Boolean(registration?.waiting);
      },
      get fetching() {
        return Boolean(registration?.active && registration.installing);
      },
      onChange: versions.add,
      next: () => releaseOf(registration?.waiting),
      async check() {
        if (!registration) throw new Error('this browser keeps no version');
        await registration.update();
      },
      async restart() {
        const waiting = registration?.waiting;
        if (waiting) {
          const active = new Promise((resolve) => {
            navigator.serviceWorker.addEventListener('controllerchange', resolve, { once: true });
            setTimeout(resolve, 10_000); // a request of the old version may hold it: it then ends with this page
          });
          waiting.postMessage('activate');
          await active;
        }
        location.reload();
      },
    },
  };
}

/** An old version does not answer: it is then known by nothing but being there. */
const releaseOf = (worker: ServiceWorker | null | undefined) =>
  new Promise<Release | undefined>((resolve) => {
    if (!worker) return resolve(undefined);
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data }) => resolve(data as Release);
    setTimeout(() => resolve(undefined), 5000);
    worker.postMessage('describe', [port2]);
  });
