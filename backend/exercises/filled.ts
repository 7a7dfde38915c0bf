import { Draw } from './draw';
import type { Draft, Task } from './exercise';

/** What pupils fill in. */
export const gap = '……';

/** A question to complete, and what completes it. */
export type Pair = readonly [question: string, answer: string];

export const filled = (consigne: string, pairs: readonly Pair[]): Draft => ({
  consigne,
  sujet: [['items', pairs.map(([question]) => `${question} ${gap}`)]],
  corrige: [['items', pairs.map(([question, answer]) => `${question} ${answer}`)]],
});

/** What is right is told in the order in which it stands. */
export const ticked = (consigne: string, shown: readonly string[], right: readonly string[]): Draft => ({
  consigne,
  sujet: [['cases', shown]],
  corrige: [['p', shown.filter((each) => right.includes(each)).join(' ; ')]],
});

const solved = (text: string, answer: string, lines = 2): Draft => ({
  consigne: 'Résous ce problème.',
  sujet: [
    ['p', text],
    ['lignes', lines],
  ],
  corrige: [['p', answer]],
});

/** One way to ask for a result: the story with its question, and what the teacher corrects with. */
export type Tale<Numbers> = (numbers: Numbers) => Pair;

/** Each time that a lesson asks, another story, in an order of its own; nothing once all are told. */
export const told =
  <Numbers>(tales: readonly Tale<Numbers>[], numbersFor: (task: Task) => Numbers, lines = 2) =>
  (task: Task): Draft | undefined => {
    const tale = new Draw(task.lesson.id).shuffled(tales)[task.turn];
    return tale && solved(...tale(numbersFor(task)), lines);
  };
