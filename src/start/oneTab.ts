import { showNotice } from './noticePage';

/**
 * One tab runs the application: two would write over each other's preferences and send everything twice. The lock is
 * held as long as the page lives.
 */
const name = 'application';

/** Resolves once the application may run in this tab; until then the page offers to continue here. */
export async function ownApplication(): Promise<void> {
  if (await hold({ ifAvailable: true })) return;
  await new Promise<void>((resolve) => {
    const say = showNotice(
      {
        title: 'Marelune est ouverte dans un autre onglet',
        text: 'Elle ne travaille que dans un onglet à la fois, pour ne rien perdre. Vous pouvez continuer ici : l’autre onglet enregistrera son travail, puis s’arrêtera.',
        action: 'Continuer ici',
      },
      () => {
        say('L’autre onglet termine son travail…');
        // again and again: the other tab may itself be starting
        const asking = setInterval(ask, 500);
        const patience = setTimeout(
          () => say('L’autre onglet ne répond pas. Fermez-le : Marelune continuera ici.'),
          10_000,
        );
        void hold({}).then(() => {
          clearInterval(asking);
          clearTimeout(patience);
          resolve();
        });
        ask();
      },
    );
  });
}

/** `end` is called once, when another tab wants to continue. */
export function onAskedToEnd(end: () => void): void {
  const channel = new BroadcastChannel(name);
  channel.addEventListener('message', () => {
    channel.close();
    end();
  });
}

function ask() {
  const channel = new BroadcastChannel(name);
  channel.postMessage('end');
  channel.close();
}

const hold = (options: LockOptions) =>
  new Promise<boolean>((resolve) => {
    void navigator.locks.request(name, options, (lock) => {
      resolve(lock !== null);
      if (lock) return new Promise(() => {});
    });
  });
