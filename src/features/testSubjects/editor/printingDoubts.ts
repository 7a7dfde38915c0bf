import {
  effectiveQuestionPoints,
  emptyQuestions,
  partPointsMismatch,
  questionPointsMismatch,
  testTotal,
} from '../document/points';
import { isEmptyQuestion, printedParts } from '../document/printedParts';
import type { SubjectQuestion, SubjectTest } from '../document/subjectTree';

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
  const uncounted = questionsThat(
    (question) => !isEmptyQuestion(question) && effectiveQuestionPoints(question) === 0,
    tests.filter((test) => testTotal(test) > 0),
  );
  const unlikeParts = questionsThat(questionPointsMismatch, tests);
  const printed = JSON.stringify(tests.map((test) => [test.titre, test.texte, printedParts(test)]));
  // what its font lacks: « ☕ » and « ⚪⚫ », with which the youngest count, are in it
  const pictures = new Set(printed.match(/(?![◽-⚫])\p{Emoji_Presentation}|[⏩-⏺⛄-⛿⬅-⬇\u{1F000}-\u{1FFFF}]/gu));
  const doubts = [
    ...(missing === 1 ? ['1 question encore vide : elle ne sera pas imprimée.'] : []),
    ...(missing > 1 ? [`${missing} questions encore vides : elles ne seront pas imprimées.`] : []),
    ...(uncounted.length > 0 ? [`Sans points : ${uncounted.join(' ; ')}.`] : []),
    ...(unlikeParts.length > 0
      ? [`Les points des sous-questions ne font pas ceux de la question : ${unlikeParts.join(' ; ')}.`]
      : []),
    ...(wrong.length > 0 ? [`Les points des questions ne font pas le total de : ${wrong.join(' ; ')}.`] : []),
    ...(pictures.size > 0 ? [`Le PDF n'imprime pas ces images : ${[...pictures].join('')}`] : []),
  ];
  return doubts.length > 0 ? doubts.join('\n\n') : undefined;
}

const questionsThat = (
  isWrong: (question: SubjectQuestion) => boolean,
  tests: readonly SubjectTest[],
): readonly string[] =>
  tests.flatMap((test) =>
    test.parts.flatMap(({ titre, questions }) =>
      questions.flatMap((question, index) =>
        isWrong(question) ? [`${test.titre} — ${titre || 'partie'}, question ${index + 1}`] : [],
      ),
    ),
  );
