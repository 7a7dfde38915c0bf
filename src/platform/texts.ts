import type { Preferences, Texts } from './platform';

/** The storing itself: each rejects where the phone cannot do it, and leaves the text as it was. */
export interface StoredTexts {
  read(key: string): Promise<string | undefined>;
  write(key: string, text: string): Promise<void>;
  delete(key: string): Promise<void>;
  keys(prefix: string): Promise<string[]>;
}

/** What older versions kept under the same key in the preferences is read there until it is moved. */
export function textsIn(stored: StoredTexts, former: Preferences): Texts {
  /** The newest work on each key, as long as it lasts. */
  const underWay = new Map<string, Promise<unknown>>();
  const inOrder = <T>(key: string, work: () => Promise<T>): Promise<T> => {
    const before = underWay.get(key) ?? Promise.resolve();
    const next = before.then(work, work);
    const end = () => {
      if (underWay.get(key) === next) underWay.delete(key);
    };
    underWay.set(key, next);
    next.then(end, end);
    return next;
  };
  const change = (key: string, work: () => Promise<unknown>) =>
    inOrder(key, work).then(
      () => true,
      () => false,
    );
  const forget = (key: string) => former.getText(key) === undefined || former.remove(key);
  const write = async (key: string, text: string) => {
    await stored.write(key, text);
    await forget(key);
  };
  return {
    read: (key) => inOrder(key, async () => (await stored.read(key)) ?? former.getText(key)),
    write: (key, text) => change(key, () => write(key, text)),
    remove: (key) =>
      change(key, async () => {
        // else it would be read again in place of the new one
        if (!(await forget(key))) throw new Error('the former text stays');
        await stored.delete(key);
      }),
    async keys(prefix) {
      return [...new Set([...(await stored.keys(prefix)), ...former.keys(prefix)])].toSorted();
    },
    async settled() {
      while (underWay.size > 0) await Promise.allSettled(underWay.values());
    },
    async takeOver(keys) {
      for (const key of former.keys().filter((name) => keys.test(name)))
        await inOrder(key, async () => {
          const text = former.getText(key);
          if (text === undefined) return;
          if ((await stored.read(key)) === undefined) await write(key, text);
          else await forget(key); // interrupted between the two
        });
    },
  };
}
