import { Listeners } from '../../core/listeners';
import type { LackOfRoom, Release, Updates } from '../platform';

/**
 * Keeps the whole application on the phone. Call `keepOffline` after the first screen: the service worker then fetches
 * all files, and after a cut goes on with those that are missing.
 */
export function browserUpdates(): { updates: Updates; keepOffline(): void } {
  const versions = new Listeners();
  let registration: ServiceWorkerRegistration | undefined;
  /** What gave out this page. */
  const giver = navigator.serviceWorker?.controller;
  let lacksRoom: LackOfRoom | undefined;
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
      registered.active?.postMessage('complete'); // a damaged cache lacks files
    }, tryLater);
  };
  const tryLater = () => {
    clearTimeout(retry);
    retry = setTimeout(keepOffline, retryAfter);
    retryAfter = Math.min(retryAfter * 2, 30 * 60_000);
  };
  const watch = (worker: ServiceWorker | null) => {
    if (!worker) return;
    // the browser tells of the first one twice, and a second listener would put off the next try once more
    worker.onstatechange = () => {
      if (worker.state === 'redundant' && !registration?.active) tryLater();
      if (registration?.active) versions.tell();
    };
    if (registration?.active) versions.tell();
  };
  /** One that took over from this page's version is there too: only the next start has it. */
  const next = () => registration?.waiting ?? (giver && registration?.active !== giver ? registration?.active : null);
  navigator.serviceWorker?.addEventListener('controllerchange', () => versions.tell());
  navigator.serviceWorker?.addEventListener('message', ({ data }) => {
    ({ lacksRoom } = data as { lacksRoom?: LackOfRoom });
    versions.tell();
  });
  addEventListener('online', () => retry !== undefined && keepOffline());

  return {
    keepOffline() {
      void navigator.storage.persist(); // else the browser may clear it all when the phone fills up
      if ('serviceWorker' in navigator) keepOffline(); // some private windows have none
    },
    updates: {
      get ready() {
        return Boolean(next());
      },
      get fetching() {
        return Boolean(registration?.active && registration.installing?.state === 'installing');
      },
      get lacksRoom() {
        return lacksRoom;
      },
      onChange: versions.add,
      async next() {
        const worker = next();
        return worker ? ask<Release>(worker, 'describe', 5000) : undefined;
      },
      async check() {
        if (!registration) throw new Error('this browser keeps no version');
        if (lacksRoom?.what === 'next') lacksRoom = undefined; // told anew
        await registration.update();
      },
      async restart(endWriting) {
        const waiting = registration?.waiting;
        if (waiting) {
          const changed = new Promise((resolve) =>
            navigator.serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
          );
          // The new version is given out once it has answered, whether it has taken over by then or not.
          await ask(waiting, 'activate', 10_000);
          await Promise.race([changed, new Promise((resolve) => setTimeout(resolve, 3000))]);
        }
        await endWriting();
        location.reload();
        await new Promise(() => {}); // whoever waits stays busy until the page is gone
      },
    },
  };
}

/** Nothing where the worker does not answer in time. */
const ask = <Answer>(worker: ServiceWorker, question: string, patience: number) =>
  new Promise<Answer | undefined>((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data }) => resolve(data as Answer);
    setTimeout(() => resolve(undefined), patience);
    worker.postMessage(question, [port2]);
  });
