import { effectiveQuestionPoints, emptyQuestions, partPointsMismatch, testTotal } from '../document/points';
import { isEmptyQuestion, printedParts } from '../document/printedParts';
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
  // a sheet without any is not marked
  const uncounted = tests
    .filter((test) => testTotal(test) > 0)
    .flatMap((test) =>
      test.parts.flatMap(({ titre, questions }) =>
        questions.flatMap((question, index) =>
          isEmptyQuestion(question) || effectiveQuestionPoints(question) > 0
            ? []
            : [`${test.titre} — ${titre || 'partie'}, question ${index + 1}`],
        ),
      ),
    );
  const doubts = [
    ...(missing === 1 ? ['1 question encore vide : elle ne sera pas imprimée.'] : []),
    ...(missing > 1 ? [`${missing} questions encore vides : elles ne seront pas imprimées.`] : []),
    ...(uncounted.length > 0 ? [`Sans points : ${uncounted.join(' ; ')}.`] : []),
    ...(wrong.length > 0 ? [`Les points des questions ne font pas le total de : ${wrong.join(' ; ')}.`] : []),
  ];
  return doubts.length > 0 ? doubts.join('\n\n') : undefined;
}
