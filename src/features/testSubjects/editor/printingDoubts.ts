import { emptyQuestions, partPointsMismatch } from '../document/points';
import { printedParts } from '../document/printedParts';
import type { SubjectTest } from '../document/subjectTree';

/** What the teacher should know before the subject is printed; nothing where all is well. */
export function printingDoubts(tests: readonly SubjectTest[]): string | undefined {
  const missing = emptyQuestions(tests);
  const wrong = tests.flatMap((test) => {
    const printed = printedParts(test).filter(partPointsMismatch);
    // by the title that the editor shows: paper has other numbers
    const parts = test.parts.filter(({ id }) => printed.some((part) => part.id === id));
    return parts.map(({ titre }) => `${test.titre} — ${titre || 'partie'}`);
  });
  const doubts = [
    ...(missing === 1 ? ['1 question encore vide : elle ne sera pas imprimée.'] : []),
    ...(missing > 1 ? [`${missing} questions encore vides : elles ne seront pas imprimées.`] : []),
    ...(wrong.length > 0 ? [`Les points des questions ne font pas le total de : ${wrong.join(' ; ')}.`] : []),
  ];
  return doubts.length > 0 ? doubts.join('\n\n') : undefined;
}
