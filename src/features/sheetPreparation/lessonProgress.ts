import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { addDays, classDaysOf, mondayOf } from '../../core/days';
import { isSameSubject, subjectNamed } from '../../data/timetableLessons';
import type { ClassDays } from '../calendar';
import { dayOfSheet, sessionOfSheet, type ListedSheet } from '../sheetCopies';
import type { ClassLesson, ClassTimetable } from '../timetable';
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

/** A session without a sheet was taught all the same where a later one has its own. */
export const isFinished = ({ sessions = 1 }: LessonChoice, { ready, held }: LessonProgress): boolean =>
  [...held].some((session = '1') => Number(session) >= sessions) && [...ready].every((session) => held.has(session));

/** Whoever has made no sheet for two weeks of class went on without: holidays in between don't count. */
export function goesOnSince(day: Day, { closedBy }: ClassDays): Day {
  const before = Array.from({ length: 30 }, (_, index) => addDays(day, -1 - index));
  return before.filter((one) => !closedBy(one))[7] ?? before.at(-1)!;
}

export interface OpeningPlace {
  /** `goesOnSince` the day that is prepared. */
  readonly since: Day;
  /** That of this day. */
  readonly week: number | undefined;
  /** How many lessons of the subject the week has had by then. */
  readonly taught: number;
}

/** How many lessons of its subject the timetable has before this one in its week. */
export function taughtBefore(timetable: ClassTimetable, lesson: ClassLesson): number {
  const isAlike = ({ sheet, subjects }: ClassLesson) =>
    sheet === lesson.sheet && subjects.some((one) => lesson.subjects.some((other) => isSameSubject(one, other)));
  const ofWeek = classDaysOf(mondayOf(lesson.date)).flatMap((day) => timetable.plannedOn(day));
  return ofWeek.slice(0, Math.max(0, ofWeek.indexOf(lesson))).filter(isAlike).length;
}

/**
 * The place of the first lesson that lacks a sheet, of the kind that the lesson of the timetable teaches: from the week in
 * which the last sheets were made, so that what a holiday or an illness pushed out of its week comes first. Who begins now
 * has taught the lessons before that day without it.
 */
export function lessonToOpenAt(
  { lessons, taughtIn }: Pick<SheetFormState, 'lessons' | 'taughtIn'>,
  progress: readonly LessonProgress[],
  { since, week, taught }: OpeningPlace,
): number {
  if (week === undefined) return -1;
  const isTaught = ({ slot = '' }: LessonChoice) => {
    const subject = subjectNamed(slot);
    return !subject || !taughtIn?.subjects.length || taughtIn.subjects.some((one) => isSameSubject(one, subject));
  };
  const isPrepared = (lesson: LessonChoice, index: number) =>
    Number(lesson.week) <= week && isTaught(lesson) && progress[index]!.lastDay >= since;
  const begun = lessons.findIndex(isPrepared);
  const last = lessons.findLast(isPrepared);
  const ofWeek = lessons.filter((lesson) => Number(lesson.week) === week && isTaught(lesson));
  let sessions = 0;
  const next = ofWeek.find((lesson) => (sessions += lesson.sessions ?? 1) > taught);
  if (!last && next) return lessons.indexOf(next);
  const isNext = (lesson: LessonChoice, index: number) =>
    index >= begun && Number(lesson.week) >= Number(last?.week ?? week) && isTaught(lesson);
  const found = lessons.findIndex((lesson, index) => isNext(lesson, index) && !isFinished(lesson, progress[index]!));
  return found < 0 ? lessonOfWeek(lessons, week) : found;
}
