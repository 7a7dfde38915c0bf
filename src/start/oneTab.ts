import { showNotice, type Notice } from './noticePage';

/**
 * One tab runs the application: two would write over each other's preferences and send everything twice. The lock is
 * held as long as the page lives; what was chosen for a tab is remembered under the same name, across its next reload.
 */
const lockName = 'application';
const elsewhere: Notice = {
  title: 'Le Marelune est ouvert dans un autre onglet',
  text: "Il ne travaille que dans un onglet à la fois, pour ne rien perdre. Touchez le bouton pour le reprendre dans celui-ci : l'autre enregistrera son travail, puis s'arrêtera.",
  action: 'Continuer ici',
};

const unsaved =
  "Une saisie n'est pas encore enregistrée dans l'autre onglet. Enregistrez-la là-bas, ou fermez-le : le Marelune continuera ici.";

/** Resolves once the application may run in this tab; until then the page offers to continue here. */
export async function ownApplication(): Promise<void> {
  const choice = sessionStorage.getItem(lockName);
  sessionStorage.removeItem(lockName);
  const channel = new BroadcastChannel(lockName);
  // The page before this one in the same tab is kept for the back button: it gives the lock up, but not at once, and on a
  // slow phone only once the notice is seen. Another tab answers: it keeps the lock, also while it starts anew.
  const waiting = new AbortController();
  const stopWaiting = () => waiting.abort();
  setTimeout(stopWaiting, 10_000);
  channel.addEventListener('message', ({ data }) => data === 'here' && stopWaiting());
  channel.postMessage('who');
  const freed = choice === null ? hold({ signal: waiting.signal }) : Promise.resolve(false);
  const second = new Promise<false>((resolve) => setTimeout(() => resolve(false), 1000));
  if (choice === null && (await Promise.race([freed, second]))) return channel.close();
  const say = await new Promise<(text: string) => void>((resolve) => {
    const change = showNotice(elsewhere, () => resolve(change));
    if (choice === 'here') resolve(change);
    void freed.then((held) => held && resolve(change));
  });
  say("L'autre onglet termine son travail…");
  const ask = () => channel.postMessage('end');
  const asking = setInterval(ask, 500); // again and again: the other tab may itself be starting
  const patience = setTimeout(
    () => say("L'autre onglet ne répond pas. Fermez-le : le Marelune continuera ici."),
    10_000,
  );
  channel.addEventListener('message', ({ data }) => {
    if (data !== 'unsaved') return;
    clearTimeout(patience);
    say(unsaved);
  });
  ask();
  if (!(await freed)) await hold({});
  clearInterval(asking);
  clearTimeout(patience);
  channel.close();
  if (await isOutdated()) {
    sessionStorage.setItem(lockName, 'here');
    location.reload();
    await new Promise(() => {});
  }
}

/** `end` is called once, when another tab wants to continue; what is typed and not saved here keeps it waiting. */
export function onAskedToEnd(end: () => void, holdsUnsavedWork: () => boolean): void {
  const channel = new BroadcastChannel(lockName);
  channel.addEventListener('message', ({ data }) => {
    if (data === 'who') channel.postMessage('here');
    if (data !== 'end') return;
    if (holdsUnsavedWork()) return channel.postMessage('unsaved');
    channel.close();
    sessionStorage.setItem(lockName, 'elsewhere');
    end();
  });
}

/** The other tab may have started a new version as it ended: the files of this page's own are gone then, or soon. */
async function isOutdated(): Promise<boolean> {
  if (!navigator.serviceWorker?.controller) return false; // only the network could tell
  const start = document.querySelector<HTMLScriptElement>('script[type=module]')!;
  const page = await (await fetch('/')).text();
  return !page.includes(start.getAttribute('src')!);
}

const hold = (options: LockOptions) =>
  new Promise<boolean>((resolve) => {
    const held = () => {
      resolve(true);
      return new Promise(() => {});
    };
    navigator.locks.request(lockName, options, held).catch(() => resolve(false));
  });
