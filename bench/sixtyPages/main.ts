import { workerDocuments } from '../../src/documents/documents';
import type { builders } from './pages.worker';

const documents = workerDocuments<typeof builders>(
  () => new Worker(new URL('./pages.worker.ts', import.meta.url), { type: 'module' }),
);

/** Called by the bench: milliseconds until the bytes are there. */
Object.assign(globalThis, {
  async makePages() {
    const start = performance.now();
    await documents.build('sixtyPages', undefined);
    return performance.now() - start;
  },
});
