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
import { isSameLesson, sheetsOfClassLesson, type KnownSheets } from './lessonSheets';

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

/** Whether one is taught with sheets of the same kind and subject as the other: « Français » alone is no « Lecture ». */
const isAlike = (one: ClassLesson, other: ClassLesson): boolean =>
  one.sheet === other.sheet &&
  one.subjects.some((own) =>
    other.subjects.some((its) => isSameSubject({ subSubject: 'unknown', kind: 'unknown', ...own }, its)),
  );

/** How many lessons of its subject the timetable has before this one in its week. */
export function taughtBefore(timetable: ClassTimetable, lesson: ClassLesson): number {
  const ofWeek = classDaysOf(mondayOf(lesson.date)).flatMap((day) => timetable.plannedOn(day));
  const place = ofWeek.findIndex((one) => isSameLesson(one, lesson));
  return ofWeek.slice(0, Math.max(0, place)).filter((one) => isAlike(one, lesson)).length;
}

/** Whether a lesson of the programme is taught in this one of the timetable, as far as both tell. */
const isTaughtIn =
  (taughtIn: ClassLesson | undefined) =>
  ({ slot = '' }: LessonChoice): boolean => {
    const subject = subjectNamed(slot);
    return !subject || !taughtIn?.subjects.length || taughtIn.subjects.some((one) => isSameSubject(one, subject));
  };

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
  const isTaught = isTaughtIn(taughtIn);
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

/**
 * The session that a lesson of the timetable is for, where that is known: the one after that of the lesson before it. Who
 * has made no sheet of the subject for a month teaches what the programme has there; who leaves out some is asked.
 */
export function sessionToTeach(
  state: Pick<SheetFormState, 'choices' | 'lessons'>,
  known: KnownSheets,
  taughtIn: ClassLesson,
): { readonly lesson: LessonChoice; readonly session: string } | undefined {
  const { lessons } = state;
  const { schoolClass, timetable } = known;
  const sessions = lessons
    .filter(isTaughtIn(taughtIn))
    .flatMap((lesson) =>
      Array.from({ length: lesson.sessions ?? 0 }, (_, index) => ({ lesson, session: String(index + 1) })),
    );
  // Behind the lessons of the year stand the texts that may take their place: which one is up to the teacher.
  const end = lessons.findIndex(({ week }, at) => !(Number(week) >= Number(lessons[at - 1]?.week ?? 0)));
  const isOfYear = (lesson: LessonChoice) => end < 0 || lessons.indexOf(lesson) < end;

  const placeOf = (sheet: ListedSheet) => {
    const lesson = lessons.find((one) => sheetsOfChoice(state, [sheet], schoolClass, one).length > 0);
    return sessions.findIndex((one) => one.lesson === lesson && one.session === (sessionOfSheet(sheet) ?? '1'));
  };
  const preparedFor = (lesson: ClassLesson) =>
    sheetsOfClassLesson(lesson, known)
      .map(placeOf)
      .find((place) => place >= 0);

  // A month of class: holidays in between don't count.
  const month = Array.from({ length: 60 }, (_, days) => timetable.on(addDays(taughtIn.date, -days)))
    .filter((ofDay) => ofDay.length > 0)
    .slice(0, 18);
  const lately = month.flatMap((ofDay) => ofDay.toReversed()).filter((one) => isAlike(one, taughtIn));
  const [previous, ...earlier] = lately.slice(lately.findIndex((one) => isSameLesson(one, taughtIn)) + 1);
  const last = previous && preparedFor(previous);
  if (last !== undefined) {
    const next = sessions[last + 1];
    return next && (next.lesson === sessions[last]!.lesson || isOfYear(next.lesson)) ? next : undefined;
  }
  if (earlier.some((one) => preparedFor(one) !== undefined)) return undefined;
  const monday = mondayOf(taughtIn.date);
  const ofWeek = sessions.filter(
    ({ lesson }) => isOfYear(lesson) && timetable.mondayOfWeek(Number(lesson.week)) === monday,
  );
  return ofWeek[taughtBefore(timetable, taughtIn)];
}
