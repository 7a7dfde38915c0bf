/** Where the application's files lie in the browser's private file system; the databases have a folder of their own. */
const root = 'files';

/** What the browser offers and the types do not know. */
export interface MovableFile extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}
export async function folderAt(path: string, create: boolean): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory();
  for (const name of [root, ...path.split('/')]) if (name) folder = await folder.getDirectoryHandle(name, { create });
  return folder;
}

/** The folder of a file, and its name there. */
export async function placeOf(
  path: string,
  create: boolean,
): Promise<[folder: FileSystemDirectoryHandle, name: string]> {
  const end = path.lastIndexOf('/');
  return [await folderAt(path.slice(0, Math.max(end, 0)), create), path.slice(end + 1)];
}

/** The ending of a file that is being written; one left by a crash is never listed, and goes with the next write. */
export const unfinished = '~unfinished';

/** What the files' worker is asked, and its answer. */
export interface FileOrder {
  readonly id: number;
  readonly path: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly atEnd: boolean;
}
export interface FileReport {
  readonly id: number;
  readonly error?: { readonly full: boolean; readonly message: string };
}
