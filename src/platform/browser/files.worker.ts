// Only a worker can make sure that a file has reached the phone's storage before it takes the place of the old one.
import { placeOf, unfinished, type FileOrder, type FileReport, type MovableFile } from './privateFolder';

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

async function write({ path, bytes, atEnd }: FileOrder) {
  const [folder, name] = await placeOf(path, true);
  const file = await folder.getFileHandle(atEnd ? name : name + unfinished, { create: true });
  const access = await file.createSyncAccessHandle();
  const start = atEnd ? access.getSize() : 0;
  try {
    if (!atEnd) access.truncate(0);
    if (access.write(bytes, { at: start }) < bytes.length) throw new DOMException('full', 'QuotaExceededError');
    access.flush();
  } catch (error) {
    access.truncate(start);
    throw error;
  } finally {
    access.close();
  }
  if (!atEnd) await (file as MovableFile).move(folder, name);
}
