/** The name of the file that SQLite's pool creates at its start, only to see how the browser closes it. */
const trial = '.opfs-sahpool-sync-check-';

type Folder = FileSystemDirectoryHandle;

/**
 * On a full phone whatever exists can be opened, read and written over; only the trial of SQLite's pool fails, and with it
 * all that the teacher has. Where there is no room for it, nothing is tried.
 */
export function openWithoutRoom(): void {
  const folder = FileSystemDirectoryHandle.prototype;
  const own = Object.getOwnPropertyDescriptors(folder);
  const closed = { createSyncAccessHandle: () => Promise.resolve({ close: () => {} }) };
  folder.getFileHandle = async function (this: Folder, name, options) {
    try {
      return await own.getFileHandle.value!.call(this, name, options);
    } catch (error) {
      if (!name.startsWith(trial) || (error as Error).name !== 'QuotaExceededError') throw error;
      return closed as unknown as FileSystemFileHandle;
    }
  };
  folder.removeEntry = function (this: Folder, name, options) {
    const removed = own.removeEntry.value!.call(this, name, options);
    return name.startsWith(trial) ? removed.catch(() => {}) : removed;
  };
}
