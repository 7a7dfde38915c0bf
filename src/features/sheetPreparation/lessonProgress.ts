import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { addDays } from '../../core/days';
import { isSameSubject, subjectNamed } from '../../data/timetableLessons';
import type { ClassDays } from '../calendar';
import { dayOfSheet, sessionOfSheet, type ListedSheet } from '../sheetCopies';
import { lessonOfWeek, type LessonChoice } from './choices/lookUps';
import type { SheetFormState } from './form/SheetGeneratorForm';
import { sheetsOfChoice } from './knownSheet';

type Sessions = ReadonlySet<string | undefined>;

/** How far the sheets of a lesson have come, by its sessions. */
export interface LessonProgress {
  readonly ready: Sessions;
  /** Without those whose day was closed since: they are the next ones all the same. */
  readonly held: Sessions;
  readonly lastDay: Day;
}

/** That of each lesson which the form offers. */
export const progressOfLessons = (
  state: Pick<SheetFormState, 'choices' | 'lessons'>,
  sheets: readonly ListedSheet[],
  schoolClass: ActiveClass,
  { closedBy }: ClassDays,
): readonly LessonProgress[] =>
  state.lessons.map((lesson) => {
    const made = sheetsOfChoice(state, sheets, schoolClass, lesson);
    const days = made.map((sheet) => dayOfSheet(sheet) ?? '');
    return {
      ready: new Set(made.map(sessionOfSheet)),
      held: new Set(made.filter((_, index) => !days[index] || !closedBy(days[index])).map(sessionOfSheet)),
      lastDay: days.toSorted().at(-1) ?? '',
    };
  });

const isFinished = ({ sessions = 1 }: LessonChoice, { held }: LessonProgress): boolean => held.size >= sessions;

/**
 * The place of the first lesson that lacks a sheet, of the kind that the lesson of the timetable teaches: from the week in
 * which the last sheets were made, so that what a holiday or an illness pushed out of its week comes first; else from the
 * week of `day`.
 */
export function lessonToOpenAt(
  { lessons, taughtIn }: Pick<SheetFormState, 'lessons' | 'taughtIn'>,
  progress: readonly LessonProgress[],
  day: Day,
  week: number | undefined,
): number {
  if (week === undefined) return -1;
  const isTaught = ({ slot = '' }: LessonChoice) => {
    const subject = subjectNamed(slot);
    return !subject || !taughtIn?.subjects.length || taughtIn.subjects.some((taught) => isSameSubject(taught, subject));
  };
  const recent = addDays(day, -30);
  const last = lessons.findLast(
    (lesson, index) => Number(lesson.week) <= week && isTaught(lesson) && progress[index]!.lastDay >= recent,
  );
  const first = Number(last?.week ?? week);
  const found = lessons.findIndex(
    (lesson, index) => Number(lesson.week) >= first && isTaught(lesson) && !isFinished(lesson, progress[index]!),
  );
  return found < 0 ? lessonOfWeek(lessons, week) : found;
}
