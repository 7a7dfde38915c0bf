import type { SubjectPart, SubjectQuestion, SubjectTest } from './subjectTree';

/** Lines to answer on ask nothing by themselves. */
export const isEmptyQuestion = ({ consigne, elements, sous_questions }: SubjectQuestion): boolean =>
  !consigne.trim() && elements.every(({ t }) => t === 'lignes') && sous_questions.length === 0;

/** Of a dictation only the teacher has the text. */
const isPrinted = (question: SubjectQuestion, { page_eleve }: SubjectTest): boolean =>
  !isEmptyQuestion(question) || (page_eleve === 'lignes' && question.corrige.trim() !== '');

export const isToComplete = (question: SubjectQuestion): boolean => question.a_completer && isEmptyQuestion(question);

/** The parts of a test as they stand on paper: without the questions that nobody has written yet, and numbered in order. */
export const printedParts = (test: SubjectTest): readonly SubjectPart[] =>
  renumbered(
    test.parts
      .map((part) => ({ ...part, questions: part.questions.filter((question) => isPrinted(question, test)) }))
      .filter(({ questions, enonce }) => questions.length > 0 || enonce.trim() !== ''),
  );

const romanNumbers = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X'];
/** `III. Expression écrite` as the second part: `II. Expression écrite`. */
export function renumbered<Part extends { readonly titre: string }>(parts: readonly Part[]): readonly Part[] {
  let last = 0;
  return parts.map((part) => ({
    ...part,
    titre: part.titre.replace(/^[IVX]+(?=\. )/, (number) => romanNumbers[last++] ?? number),
  }));
}
