import { sampleResults } from '../../testing/sampleResults';
import type { documentBuilders } from '../../src/documentBuilders';
import { workerDocuments } from '../../src/documents/documents';
import type { Figure } from '../figure';

export default {
  title: 'sixty report cards as PDF',
  limit: 3000,
  async measure({ slowDown }) {
    const { head, snapshot, calculator } = sampleResults('CP2', 60);
    const documents = workerDocuments<typeof documentBuilders>(
      () => new Worker(new URL('../../src/documents.worker.ts', import.meta.url), { type: 'module' }),
    );
    documents.prepare('reportCardsPdf'); // as while the teacher says who signs
    await new Promise((resolve) => setTimeout(resolve, 500));
    await slowDown();
    const start = performance.now();
    const cards = snapshot.eleves.map((pupil) => ({ pupil, transcript: calculator.transcript(pupil.student_id)! }));
    await documents.build('reportCardsPdf', { head, cards, perSheet: 1 });
    return performance.now() - start;
  },
} satisfies Figure;
