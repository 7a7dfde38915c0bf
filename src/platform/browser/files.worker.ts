// Only a worker can make sure that a file has reached the phone's storage before it takes the place of the old one.
import { folderAt, placeOf, unfinished, type FileOrder, type FileReport, type MovableFile } from './privateFolder';

let last: Promise<void> = Promise.resolve();
addEventListener('message', ({ data: order }: MessageEvent<FileOrder>) => {
  last = last.then(async () => {
    const report: FileReport = { id: order.id };
    try {
      await write(order);
      postMessage(report);
    } catch (thrown) {
      const { name, message } = thrown as Error;
      postMessage({ ...report, error: { full: name === 'QuotaExceededError', message } } satisfies FileReport);
    }
  });
});

let swept: Promise<void> | undefined;

async function write({ path, bytes, atEnd }: FileOrder) {
  await (swept ??= folderAt('', true)
    .then(removeUnfinished)
    .catch(() => {}));
  const [folder, name] = await placeOf(path, true);
  const file = (await folder.getFileHandle(atEnd ? name : name + unfinished, { create: true })) as MovableFile;
  const start = atEnd ? (await file.getFile()).size : 0;
  const streams = 'createWritable' in file; // not in Safari, whose count is right either way
  if (streams) await stream(file, bytes, start);
  const access = await file.createSyncAccessHandle();
  try {
    if (!streams) fill(access, bytes, start);
    access.flush(); // a stream does not wait for the phone's storage
  } finally {
    access.close();
  }
  if (!atEnd) await file.move(folder, name);
}

/** What was being written when the phone ended the application. Nobody else writes while this worker begins. */
async function removeUnfinished(folder: FileSystemDirectoryHandle): Promise<void> {
  const left: string[] = [];
  for await (const entry of folder.values())
    if (entry.kind === 'directory') await removeUnfinished(entry);
    else if (entry.name.includes(unfinished) || entry.name.endsWith('.crswap')) left.push(entry.name);
  for (const name of left) await folder.removeEntry(name);
}

/**
 * Chromium forgets at its next start what a sync access handle has added to a file, yet takes it off its count of the
 * space when the file is replaced or deleted. After some days the sum falls below zero, which it reads as 4 GB: a small
 * phone is then taken for full. What a stream writes is counted rightly.
 */
async function stream(file: FileSystemFileHandle, bytes: Uint8Array<ArrayBuffer>, start: number) {
  const content = await file.createWritable({ keepExistingData: start > 0 });
  try {
    await content.write({ type: 'write', position: start, data: bytes });
    await content.close();
  } catch (error) {
    await content.abort().catch(() => {});
    throw error;
  }
}

function fill(access: FileSystemSyncAccessHandle, bytes: Uint8Array<ArrayBuffer>, start: number) {
  access.truncate(start);
  if (access.write(bytes, { at: start }) === bytes.length) return;
  access.truncate(start);
  throw new DOMException('full', 'QuotaExceededError');
}
