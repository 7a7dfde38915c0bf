import { workerDocuments } from '../../src/documents/documents';
import type { Figure } from '../figure';
import type { builders } from './sixtyPages.worker';

export default {
  title: 'sixty pages with a table each, as PDF',
  limit: 3000,
  async measure({ slowDown }) {
    const documents = workerDocuments<typeof builders>(
      () => new Worker(new URL('./sixtyPages.worker.ts', import.meta.url), { type: 'module' }),
    );
    await slowDown();
    const start = performance.now();
    await documents.build('sixtyPages', undefined);
    return performance.now() - start;
  },
} satisfies Figure;
