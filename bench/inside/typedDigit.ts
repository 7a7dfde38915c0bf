import type { Figure } from '../figure';
import { openMarksEntry, painted, tap, until } from '../marksEntry';

const pupils = 15;

export default {
  title: 'a digit of a mark typed and shown',
  limit: 100,
  async measure({ slowDown }) {
    await openMarksEntry();
    await slowDown();
    let total = 0;
    for (let pupil = 0; pupil < pupils; pupil++) {
      for (const key of ['touche_1', 'touche_2']) {
        await painted();
        const start = performance.now();
        tap(key);
        await painted();
        total += performance.now() - start;
      }
      const line = document.querySelector('[aria-current]');
      tap('touche_suivant');
      await until(() => document.querySelector('[aria-current]') !== line);
      // a finger takes as long, and a faster one is taken for a trembling one
      await new Promise((resolve) => setTimeout(resolve, 250));
    }
    return total / (2 * pupils);
  },
} satisfies Figure;
