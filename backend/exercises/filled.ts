import type { Draft } from './exercise';

/** A question to complete, and what completes it. */
export type Pair = readonly [question: string, answer: string];

export const filled = (consigne: string, pairs: readonly Pair[], gap = '……'): Draft => ({
  consigne,
  sujet: [['items', pairs.map(([question]) => `${question} ${gap}`)]],
  corrige: [['items', pairs.map(([question, answer]) => `${question} ${answer}`)]],
});

export const solved = (text: string, answer: string, lines = 2): Draft => ({
  consigne: 'Résous ce problème.',
  sujet: [
    ['p', text],
    ['lignes', lines],
  ],
  corrige: [['p', answer]],
});
