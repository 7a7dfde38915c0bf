/*
 * Turns the evaluation of a sheet into lines of text: the instructions for the pupils, and an
 * answer key with points. Both go through `consignes` with the same numbering and the same wording
 * of points, so their lines match one to one. A sheet without an evaluation can still give a key
 * from its own `corrige_lignes`.
 */
import { frenchNumber, readNumber } from '../../../core/numbers';
import { isJsonMap, listIn, textOf, type JsonMap } from '../../../data/json';
import { cellText } from './cellText';
import { mapsOf, type LessonSheet } from './sheet';

/** `1,5 points`, `0,5 point`; nothing where no number is given. */
export function pointsText(value: unknown): string {
  const points = typeof value === 'number' ? value : readNumber(textOf(value) ?? '');
  // The plural begins above 1, so 1 stays singular. Zero counts as a number and gives a text,
  // unlike a missing value.
  return points === undefined ? '' : `${frenchNumber(points)} point${points > 1 ? 's' : ''}`;
}

export const evaluationOf = (sheet: LessonSheet): JsonMap | undefined =>
  isJsonMap(sheet['evaluation']) ? sheet['evaluation'] : undefined;

const inBrackets = (text: string): string => (text ? ` (${text})` : '');

/** What the pupils read: `1. Écris les nombres. (2 points)`. */
export const evaluationInstructions = (evaluation: JsonMap): string[] =>
  mapsOf(evaluation['consignes']).map(
    ([index, task]) =>
      `${textOf(task['numero']) ?? index + 1}. ${cellText(task['texte']).trim()}${inBrackets(pointsText(task['points']))}`,
  );

export interface AnswerKey {
  readonly title: string;
  readonly lines: readonly string[];
}

/** What is expected, and what it is worth; nothing where the sheet does not tell. */
export function answerKey(sheet: LessonSheet): AnswerKey | undefined {
  const evaluation = evaluationOf(sheet);
  // An evaluation takes precedence even when it has no tasks: `corrige_lignes` is then not read.
  if (evaluation) return { title: 'CORRIGÉ ET BARÈME', lines: markedAnswers(evaluation) };
  const lines = listIn(sheet['corrige_lignes']);
  if (lines.length === 0) return undefined;
  return { title: cellText(sheet['titre_corrige']).trim() || 'CORRIGÉ', lines: lines.map(cellText) };
}

function markedAnswers(evaluation: JsonMap): string[] {
  const answers = mapsOf(evaluation['consignes']).map(([index, task]) => {
    const answer = cellText(task['corrige']).trim();
    const criteria = cellText(task['criteres']).trim();
    // Criteria that merely repeat the answer are dropped. Without an answer, criteria `X` for 2
    // points give `1. — (2 points) — X`.
    const beside = criteria && criteria !== answer ? ` — ${criteria}` : '';
    return `${textOf(task['numero']) ?? index + 1}. ${answer || '—'}${inBrackets(pointsText(task['points']))}${beside}`;
  });
  const neatness = pointsText(evaluation['presentation_points']);
  // The total is the one that the sheet states, not a sum of the points above.
  const total = pointsText(evaluation['total']);
  return [
    ...answers,
    ...(neatness ? [`Présentation et propreté : ${neatness}`] : []),
    ...(total ? [`Total : ${total}`] : []),
  ];
}
