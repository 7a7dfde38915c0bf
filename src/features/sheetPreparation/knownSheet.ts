import type { ActiveClass } from '../../core/activeClass';
import { textOf } from '../../data/json';
import { sessionOfSheet, sheetsOfLesson, type ListedSheet } from '../sheetCopies';
import { sheetTypeOf } from './choices/sheetChoices';
import { lessonOf, type SheetFormState } from './form/SheetGeneratorForm';

/** The newest sheet that was made this year for the chosen session. */
export function knownSheet(
  state: SheetFormState,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
): ListedSheet | undefined {
  const { choices, lessons } = state;
  const { discipline = '', lesson = '', session } = choices;
  if (!lesson || !session) return undefined;
  // Some lessons of a year bear the same title.
  const isAlone = lessons.filter(({ title }) => title === lesson).length < 2;
  return sheetsOfLesson(sheets, schoolClass, { discipline, lesson, type: sheetTypeOf(choices) }).find(
    (sheet) =>
      sessionOfSheet(sheet) === session && (isAlone || textOf(sheet.entry['semaine']) === lessonOf(state)?.week),
  );
}
