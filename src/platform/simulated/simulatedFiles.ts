/*
 * Plays the private files in a map that the caller hands in and may keep, so that the files can
 * outlive this object. Writing and appending both go through `put`, which asks `full` each time
 * and leaves the old content alone when it refuses.
 */
import { StorageFullError, type FileEntry, type PrivateFiles } from '../platform';

export type StoredFiles = Map<string, { bytes: Uint8Array<ArrayBuffer>; modified: Date }>;

export function simulatedFiles(files: StoredFiles, full: () => boolean, now: () => Date): PrivateFiles {
  // Bytes are copied on the way in and out: changing an array afterwards does not change the file.
  const put = (path: string, bytes: Uint8Array<ArrayBuffer>) =>
    full()
      ? Promise.reject(new StorageFullError('full'))
      : Promise.resolve(void files.set(path, { bytes: bytes.slice(), modified: now() }));
  return {
    read: (path) => Promise.resolve(files.get(path)?.bytes.slice()),
    write: put,
    append(path, bytes) {
      const before = files.get(path)?.bytes ?? new Uint8Array();
      const all = new Uint8Array(before.length + bytes.length);
      all.set(before);
      all.set(bytes, before.length);
      return put(path, all);
    },
    move(from, to) {
      const file = files.get(from);
      if (!file) return Promise.reject(new Error(`${from} is missing`));
      files.delete(from);
      // Replaces what lay at `to`, keeps the date, and works on a full phone too.
      files.set(to, file);
      return Promise.resolve();
    },
    delete(path) {
      // The slash spares neighbours: deleting `a` takes `a/b` but not `ab`.
      for (const name of [...files.keys()]) if (name === path || name.startsWith(`${path}/`)) files.delete(name);
      return Promise.resolve();
    },
    size: (path) => Promise.resolve(files.get(path)?.bytes.length),
    list: (folder) =>
      Promise.resolve(
        [...files].flatMap(([path, { bytes, modified }]): FileEntry[] => {
          // For the folder `a`, `a/b` is listed as `b`, while `a/b/c` leaves `b/c` and is passed
          // over.
          const name = path.slice(folder.length + 1);
          return path.startsWith(`${folder}/`) && !name.includes('/') ? [{ name, size: bytes.length, modified }] : [];
        }),
      ),
  };
}
