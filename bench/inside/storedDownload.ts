import type { Figure } from '../figure';
import { fillWithPupils, saveMarks, startServices } from '../filledPhone';

export default {
  title: '5,000 marks downloaded, then stored',
  async measure({ slowDown }) {
    const { store } = await startServices();
    await fillWithPupils(store);
    const evaluations = Array.from({ length: 18 }, (_, number) => `Composition ${number + 1}`);
    await slowDown();
    const start = performance.now();
    const rows = await saveMarks(store, 0, evaluations);
    return ((performance.now() - start) / rows) * 5000;
  },
} satisfies Figure;
