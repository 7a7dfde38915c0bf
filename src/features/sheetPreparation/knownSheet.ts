import type { ActiveClass } from '../../core/activeClass';
import { textOf } from '../../data/json';
import { sessionOfSheet, sheetsOfLesson, type ListedSheet } from '../sheetCopies';
import type { LessonChoice } from './choices/lookUps';
import { sheetTypeOf } from './choices/sheetChoices';
import { lessonOf, type SheetFormState } from './form/SheetGeneratorForm';

/** Those of a lesson that the form offers, the newest first. */
export function sheetsOfChoice(
  { choices, lessons }: Pick<SheetFormState, 'choices' | 'lessons'>,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
  { title, week }: LessonChoice,
): readonly ListedSheet[] {
  const { discipline = '', subSubject } = choices;
  const subject = { discipline, ...(subSubject && { subSubject }) };
  const found = sheetsOfLesson(sheets, schoolClass, { subject, lesson: title, type: sheetTypeOf(choices) });
  // Some lessons of a year bear the same title.
  const isAlone = lessons.filter((lesson) => lesson.title === title).length < 2;
  return isAlone ? found : found.filter(({ entry }) => textOf(entry['semaine']) === week);
}

/** The newest sheet that was made this year for the chosen session. */
export function knownSheet(
  state: SheetFormState,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
): ListedSheet | undefined {
  const lesson = lessonOf(state);
  const { session } = state.choices;
  if (!lesson || !session) return undefined;
  return sheetsOfChoice(state, sheets, schoolClass, lesson).find((sheet) => sessionOfSheet(sheet) === session);
}
