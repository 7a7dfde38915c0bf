/*
 * Gives access to private files: reads, moves, deletions and listings run here, while writes and
 * appends go to a worker as numbered orders. The promise of an order waits in `pending` until the
 * worker reports its id. What does not exist reads as undefined.
 */
import { StorageFullError, type FileEntry, type PrivateFiles } from '../platform';
import { folderAt, placeOf, unfinished, type FileOrder, type FileReport, type MovableFile } from './privateFolder';

export function browserFiles(): PrivateFiles {
  const write = fileWriter();
  const file = async (path: string) => {
    const [folder, name] = await placeOf(path, false);
    return (await folder.getFileHandle(name)).getFile();
  };
  return {
    read: (path) => orNothing(async () => new Uint8Array(await (await file(path)).arrayBuffer())),
    size: (path) => orNothing(async () => (await file(path)).size),
    write: (path, bytes) => write({ path, bytes, atEnd: false }),
    append: (path, bytes) => write({ path, bytes, atEnd: true }),
    async move(from, to) {
      // Not wrapped in `orNothing`: moving a missing file rejects, while reading or deleting one
      // does not.
      const [source, name] = await placeOf(from, false);
      const moved = (await source.getFileHandle(name)) as MovableFile;
      await moved.move(...(await placeOf(to, true)));
    },
    async delete(path) {
      await orNothing(async () => {
        const [folder, name] = await placeOf(path, false);
        // Recursive, so a path that names a folder takes its contents along.
        await folder.removeEntry(name, { recursive: true });
      });
    },
    async list(path) {
      // A missing folder gives an empty list, not an error.
      const folder = await orNothing(() => folderAt(path, false));
      const entries: Promise<FileEntry>[] = [];
      for await (const entry of folder?.values() ?? []) {
        // Subfolders are skipped, and so are files whose name holds the `unfinished` mark.
        if (entry.kind !== 'file' || entry.name.includes(unfinished)) continue;
        entries.push(
          entry.getFile().then(({ name, size, lastModified }) => ({ name, size, modified: new Date(lastModified) })),
        );
      }
      return Promise.all(entries);
    },
  };
}

async function orNothing<T>(work: () => Promise<T>): Promise<T | undefined> {
  try {
    return await work();
  } catch (error) {
    // Only absence becomes undefined; any other failure still reaches the caller.
    if ((error as Error).name === 'NotFoundError') return undefined;
    throw error;
  }
}

function fileWriter() {
  let worker: Worker | undefined;
  let last = 0;
  const pending = new Map<number, { resolve: () => void; reject: (error: Error) => void }>();
  const start = () => {
    const started = new Worker(new URL('./files.worker.ts', import.meta.url), { type: 'module' });
    started.addEventListener('message', ({ data: { id, error } }: MessageEvent<FileReport>) => {
      const order = pending.get(id);
      pending.delete(id);
      if (error) order?.reject(error.full ? new StorageFullError(error.message) : new Error(error.message));
      else order?.resolve();
    });
    started.addEventListener('error', (event) => {
      // Orders already sent will get no report, so all are rejected. With `worker` cleared, the
      // next write starts a new one.
      worker = undefined;
      for (const { reject } of pending.values()) reject(new Error(event.message || 'the files worker did not start'));
      pending.clear();
    });
    return started;
  };
  return (order: Omit<FileOrder, 'id'>) =>
    new Promise<void>((resolve, reject) => {
      // Entered before the order is posted, so the report finds it. Ids count up from 1 and
      // outlive a failed worker, so none is used twice.
      pending.set(++last, { resolve, reject });
      (worker ??= start()).postMessage({ id: last, ...order } satisfies FileOrder);
    });
}
