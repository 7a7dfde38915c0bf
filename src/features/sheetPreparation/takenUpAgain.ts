import type { Day } from '../../core/clock';
import { dayOfSheet, type ListedSheet } from '../sheetCopies';
import type { SheetFormState } from './form/SheetGeneratorForm';
import { sheetsOfClassLesson, type KnownSheets } from './lessonSheets';
import { ahead, endOf, inItsLessons, latest, type IsTaught } from './taughtLesson';

export interface MovedSheet {
  readonly sheet: ListedSheet;
  readonly day: Day;
}

/**
 * The days on which sheets are held once a lesson is taken up again in the next one of its subject, or on the other day that
 * the form has: what stands there goes on to the lesson after it, and so on.
 */
export function takenUpAgain(state: SheetFormState, known: KnownSheets, sheet: ListedSheet): readonly MovedSheet[] {
  const { text } = state.header.date;
  const chosen = text && text !== dayOfSheet(sheet) ? text : undefined;
  const found = inItsLessons(state, (isTaught) => movesFrom(sheet, known, isTaught, chosen));
  return found ?? (chosen ? [{ sheet, day: chosen }] : []);
}

function movesFrom(sheet: ListedSheet, known: KnownSheets, isTaught: IsTaught, chosen: Day | undefined) {
  const { timetable, now } = known;
  if (chosen && !timetable.on(chosen).some(isTaught)) return undefined;
  const moves: MovedSheet[] = [];
  let moving: readonly ListedSheet[] = [sheet];
  for (const lesson of timetable.from(chosen ? new Date(`${chosen}T00:00`) : latest(now, endOf(sheet, known)), ahead)) {
    if (!isTaught(lesson)) continue;
    moves.push(...moving.map((each) => ({ sheet: each, day: lesson.date })));
    const standing = sheetsOfClassLesson(lesson, known);
    moving = standing.filter((each) => each !== sheet && dayOfSheet(each) === lesson.date);
    if (moving.length === 0) return moves;
  }
  return undefined;
}
