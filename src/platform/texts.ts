import type { Preferences, PrivateFiles, Texts } from './platform';

const folder = 'support/textes';
const pathOf = (key: string) => `${folder}/${encodeURIComponent(key)}`;

/** A file for each text. What older versions kept under the same key in the preferences is read there until it is moved. */
export function textsInFiles(files: PrivateFiles, former: Preferences): Texts {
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
  const forget = (key: string) => former.getText(key) === undefined || former.remove(key);
  const write = async (key: string, text: string) => {
    await files.write(pathOf(key), new TextEncoder().encode(text));
    await forget(key);
  };
  const done = (work: Promise<unknown>) =>
    work.then(
      () => true,
      () => false,
    );
  return {
    read: (key) =>
      inOrder(key, async () => {
        const bytes = await files.read(pathOf(key));
        return bytes ? new TextDecoder().decode(bytes) : former.getText(key);
      }),
    write: (key, text) => done(inOrder(key, () => write(key, text))),
    remove: (key) =>
      done(
        inOrder(key, async () => {
          // else it would be read again in place of the file
          if (!(await forget(key))) throw new Error('the former text stays');
          await files.delete(pathOf(key));
        }),
      ),
    async keys(prefix = '') {
      const names = (await files.list(folder)).map(({ name }) => decodeURIComponent(name));
      return [...new Set([...names, ...former.keys(prefix)])].filter((key) => key.startsWith(prefix)).toSorted();
    },
    async settled() {
      while (underWay.size > 0) await Promise.allSettled(underWay.values());
    },
    async takeOver(prefixes) {
      for (const key of prefixes.flatMap((prefix) => former.keys(prefix)))
        await inOrder(key, async () => {
          const text = former.getText(key);
          if (text === undefined) return;
          if ((await files.size(pathOf(key))) === undefined) await write(key, text);
          else await forget(key); // interrupted between the two
        });
    },
  };
}
