import { frenchNumber, sumOf } from '../../../core/numbers';
import { isToComplete, printedParts } from './printedParts';
import type { SubjectPart, SubjectQuestion, SubjectTest } from './subjectTree';

const most = 200;

/** `7,5`; an empty field is 0, and nothing where it holds no number of points. */
export function parseSubjectPoints(typed: string): number | undefined {
  const text = typed.trim().replaceAll(',', '.');
  if (!text) return 0;
  const points = /^[+-]?(\d+(\.\d*)?|\.\d+)$/.test(text) ? Number(text) : NaN;
  return points >= 0 && points <= most ? points : undefined;
}
export const formatSubjectPoints = frenchNumber;

const pointsOf = ({ points }: { readonly points: string }): number => parseSubjectPoints(points) ?? 0;
/** `1,1` and `2,2` make `3,3`, not `3,3000000000000003`. */
const sum = (points: readonly number[]): number => Number(sumOf(points).toFixed(6));

const differ = (one: number, other: number): boolean => Math.abs(one - other) > 0.01;

const pointsOfParts = ({ sous_questions }: SubjectQuestion): number => sum(sous_questions.map(pointsOf));
/** Those of its parts where it has none of its own. */
export const effectiveQuestionPoints = (question: SubjectQuestion): number =>
  pointsOf(question) || pointsOfParts(question);
/** Whether its parts make another total than the one written beside it; parts without points say nothing of them. */
export const questionPointsMismatch = (question: SubjectQuestion): boolean =>
  pointsOfParts(question) > 0 && differ(pointsOfParts(question), effectiveQuestionPoints(question));

export const questionsTotal = (part: SubjectPart): number => sum(part.questions.map(effectiveQuestionPoints));
export const partTotal: (part: SubjectPart) => number = pointsOf;
/** Of what is printed: nobody gets points for a part that asks nothing. */
export const testTotal = (test: SubjectTest): number => sum(printedParts(test).map(partTotal));

/** Whether the questions of a part make another total than the one written. */
export const partPointsMismatch = (part: SubjectPart): boolean =>
  part.questions.length > 0 && differ(questionsTotal(part), partTotal(part));

const questionsIn = (parts: readonly SubjectPart[]): readonly SubjectQuestion[] =>
  parts.flatMap(({ questions }) => questions);

/** How many questions the bank leaves to the teacher. */
export const questionsToComplete = (tests: readonly SubjectTest[]): number =>
  tests.flatMap(({ parts }) => questionsIn(parts)).filter(isToComplete).length;

/** How many are not printed. */
export const emptyQuestions = (tests: readonly SubjectTest[]): number =>
  sumOf(tests.map((test) => questionsIn(test.parts).length - questionsIn(printedParts(test)).length));
