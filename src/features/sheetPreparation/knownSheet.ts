import type { ActiveClass } from '../../core/activeClass';
import { textOf } from '../../data/json';
import { sessionOfSheet, sheetsOfLesson, type ListedSheet } from '../sheetCopies';
import { sheetTypeOf, type SheetChoices } from './choices/sheetChoices';
import { lessonOf, type SheetFormState } from './form/SheetGeneratorForm';

/** Those of the chosen lesson, the newest first. */
export function sheetsOfChoices(
  choices: SheetChoices,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
): readonly ListedSheet[] {
  const { discipline = '', subSubject, lesson = '' } = choices;
  const subject = { discipline, ...(subSubject && { subSubject }) };
  return sheetsOfLesson(sheets, schoolClass, { subject, lesson, type: sheetTypeOf(choices) });
}

/** The newest sheet that was made this year for the chosen session. */
export function knownSheet(
  state: SheetFormState,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
): ListedSheet | undefined {
  const { choices, lessons } = state;
  const { lesson = '', session } = choices;
  if (!lesson || !session) return undefined;
  // Some lessons of a year bear the same title.
  const isAlone = lessons.filter(({ title }) => title === lesson).length < 2;
  return sheetsOfChoices(choices, sheets, schoolClass).find(
    (sheet) =>
      sessionOfSheet(sheet) === session && (isAlone || textOf(sheet.entry['semaine']) === lessonOf(state)?.week),
  );
}
