// Runs in the page, see space.test.ts.
import { browserFiles } from '../src/platform/browser/browserFiles';

const megabyte = new Uint8Array(1024 ** 2);

/** A day of work: documents come, are replaced, moved and deleted. */
export async function work(): Promise<void> {
  const files = browserFiles();
  await files.write('copie/telephone.json', megabyte);
  await files.write('documents/kept', megabyte);
  for (const name of ['documents/1', 'documents/1', 'documents/2']) await files.write(name, megabyte);
  await files.append('documents/2', megabyte);
  await files.move('documents/1', 'documents/2');
  await files.delete('documents/2');
}

/** The application is ended in the middle of a write: its file stays, and the browser's own. */
export async function beginWriting(): Promise<void> {
  const root = await navigator.storage.getDirectory();
  const folder = await (await root.getDirectoryHandle('files')).getDirectoryHandle('documents');
  const file = await folder.getFileHandle('cut~unfinished', { create: true });
  const content = await file.createWritable();
  await content.write(megabyte);
  await content.close();
}

/** In megabytes, as the browser counts them. */
export const countedSpace = async () => Math.round((await navigator.storage.estimate()).usage! / 1024 ** 2);
