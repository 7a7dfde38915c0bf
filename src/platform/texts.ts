import type { Texts } from './platform';

/** The storing itself: each rejects where the phone cannot do it, and leaves the text as it was. */
export interface StoredTexts {
  read(key: string): Promise<string | undefined>;
  write(key: string, text: string): Promise<void>;
  delete(key: string): Promise<void>;
  keys(prefix: string): Promise<string[]>;
}

export function textsIn(stored: StoredTexts): Texts {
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
  return {
    read: (key) => inOrder(key, () => stored.read(key)),
    write: (key, text) => change(key, () => stored.write(key, text)),
    remove: (key) => change(key, () => stored.delete(key)),
    keys: (prefix) => stored.keys(prefix),
    async settled() {
      while (underWay.size > 0) await Promise.allSettled(underWay.values());
    },
  };
}
