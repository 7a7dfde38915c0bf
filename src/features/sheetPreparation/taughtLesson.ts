import { compareTexts } from '../../core/compareTexts';
import type { Day } from '../../core/clock';
import { classDaysOf } from '../../core/days';
import { subjectNamed, type LessonSheetKind, type Subject } from '../../data/timetableLessons';
import { dayOfSheet, sessionOfSheet } from '../sheetCopies';
import type { ClassLesson } from '../timetable';
import { sheetTypeOf } from './choices/sheetChoices';
import { lessonOf, weekOf, type SheetFormState } from './form/SheetGeneratorForm';
import { knownSheet, sheetsOfChoice } from './knownSheet';
import { isOwn, lessonOfSheet, sheetsOfClassLesson, teaches, type KnownSheets } from './lessonSheets';

/** Classes go on within so many days, from the first of August on. */
export const ahead = 60;

export type IsTaught = (lesson: ClassLesson) => boolean;

/** The lesson of the timetable in which the class is taught what is chosen on the form. */
export function taughtLesson(state: SheetFormState, known: KnownSheets, from?: ClassLesson): ClassLesson | undefined {
  if (!subjectOf(state)) return from;
  return inItsLessons(state, (isTaught) => lessonFor(state, known, isTaught, from));
}

/** Some timetables have no lessons for exercises: they are done in those of the subject. */
export function inItsLessons<T>(state: SheetFormState, find: (isTaught: IsTaught) => T | undefined): T | undefined {
  const subject = subjectOf(state);
  if (!subject) return undefined;
  const findIn = (kind: LessonSheetKind) => find((lesson) => teaches(lesson, subject, kind));
  const type = sheetTypeOf(state.choices);
  return (type && findIn(type)) ?? findIn('lecon');
}

function lessonFor(state: SheetFormState, known: KnownSheets, isTaught: IsTaught, from: ClassLesson | undefined) {
  const { timetable, now } = known;
  const { date } = state.header;
  if (date.own) return firstWithoutSheet(timetable.on(date.text), known, isTaught);
  const week = lessonOf(state) && weekOf(state);
  const monday = week ? timetable.mondayOfWeek(Number(week)) : undefined;
  // A class that is behind is taught it in the lesson that the teacher came from; what is for a later week is not.
  const mayBeFrom = from && (isOwn(from) || isTaught(from)) && (!monday || from.date >= monday);
  if (mayBeFrom && sheetsOfClassLesson(from, known).length === 0) return from;
  return monday
    ? lessonInWeek(state, known, isTaught, monday)
    : firstWithoutSheet(timetable.from(now, ahead), known, isTaught);
}

function firstWithoutSheet(lessons: Iterable<ClassLesson>, known: KnownSheets, isTaught: IsTaught) {
  let taken: ClassLesson | undefined;
  for (const lesson of lessons)
    if (isTaught(lesson)) {
      if (sheetsOfClassLesson(lesson, known).length === 0) return lesson;
      taken ??= lesson;
    }
  return taken;
}

/**
 * As the class journal has it: the sessions of a week stand in its lessons one after the other, each after those before it.
 * Where none is left, the session goes on to the next lesson.
 */
function lessonInWeek(state: SheetFormState, known: KnownSheets, isTaught: IsTaught, monday: Day) {
  const { timetable, sheets, schoolClass } = known;
  const own = knownSheet(state, sheets, schoolClass);
  const ownLesson = own && lessonOfSheet(own, known);
  if (ownLesson) return ownLesson; // made again, it stands where it stood

  const { sessions, earlier } = before(state, known);
  const planned = classDaysOf(monday)
    .flatMap((day) => timetable.plannedOn(day))
    .filter(isTaught);
  const ofOthers = new Set(planned.slice(0, Math.min(sessions, planned.length - 1)));
  const [last = ''] = earlier
    .map((sheet) => dayOfSheet(sheet) ?? '')
    .toSorted((one, other) => compareTexts(other, one));
  let found: ClassLesson | undefined;
  for (const lesson of timetable.from(new Date(`${monday}T00:00`), ahead)) {
    if (found && lesson.date > last) break;
    if (!isTaught(lesson)) continue;
    const ofLesson = sheetsOfClassLesson(lesson, known);
    if (ofLesson.some((sheet) => earlier.includes(sheet))) found = undefined;
    else if (!found && ofLesson.length === 0 && !ofOthers.has(lesson)) found = lesson;
  }
  return found;
}

/** What the programme has before the chosen session in its week: how many sessions, and their sheets. */
function before(state: SheetFormState, { sheets, schoolClass }: KnownSheets) {
  const { lessons, choices } = state;
  const chosen = lessonOf(state)!;
  const week = weekOf(state);
  const isBefore = ({ number }: { readonly number: string }) => Number(number) < Number(choices.session);
  const others = lessons
    .slice(0, lessons.indexOf(chosen))
    .filter((one) => one.week === week && one.slot === chosen.slot);
  const ofChosen = state.sessions.filter((session) => isBefore(session) && (session.week ?? week) === week);
  const made = (lesson: typeof chosen) => sheetsOfChoice(state, sheets, schoolClass, lesson);
  const ownEarlier = made(chosen).filter((sheet) => isBefore({ number: sessionOfSheet(sheet) ?? '' }));
  return {
    sessions: others.reduce((sum, one) => sum + (one.sessions ?? 1), ofChosen.length),
    earlier: [...others.flatMap(made), ...ownEarlier],
  };
}

/** As closely as the choices tell it: a lesson of the programme is one of grammar or of conjugation. */
function subjectOf(state: SheetFormState): Subject | undefined {
  const { discipline, subSubject } = state.choices;
  const ofLesson = subjectNamed(lessonOf(state)?.slot ?? '');
  if (ofLesson) return ofLesson;
  return discipline ? { discipline, ...(subSubject && { subSubject }) } : undefined;
}
