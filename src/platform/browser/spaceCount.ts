import { folderAt } from './privateFolder';

/** Chromium's own: how much of the space it counts for files. */
interface Details extends StorageEstimate {
  readonly usageDetails?: { readonly fileSystem?: number };
}

/** Workers have it alone. */
interface Shortened {
  createSyncAccessHandle(): Promise<{ truncate(size: number): void; close(): void }>;
}

const negative = 2 ** 31;
const margin = 64 * 1024 ** 2;

/**
 * Puts right what earlier versions did to Chromium's count of the space (see `files.worker.ts`): their files are not in
 * it, and will be taken off when they go; it may stand below zero by now, which shows as nearly 4 GiB. A file that a
 * stream makes longer is counted, without filling any space; shortened by a sync access handle, it stays so.
 */
export async function countFormerFiles(): Promise<void> {
  const { usageDetails }: Details = await navigator.storage.estimate();
  const counted = usageDetails?.fileSystem;
  if (counted === undefined) return;
  const root = await navigator.storage.getDirectory();
  const lacking = counted > negative ? Math.max(2 ** 32 - counted, 0) + margin : 0;
  const missing = lacking + (await sizeOf(await folderAt('', true)));
  if (missing === 0) return;

  const name = 'compte-des-fichiers';
  const file = await root.getFileHandle(name, { create: true });
  try {
    const content = await file.createWritable();
    await content.truncate(missing);
    await content.close();
    const access = await (file as unknown as Shortened).createSyncAccessHandle();
    access.truncate(0);
    access.close();
  } finally {
    await root.removeEntry(name);
  }
}

async function sizeOf(folder: FileSystemDirectoryHandle): Promise<number> {
  let size = 0;
  for await (const entry of folder.values())
    size += entry.kind === 'file' ? (await entry.getFile()).size : await sizeOf(entry);
  return size;
}
