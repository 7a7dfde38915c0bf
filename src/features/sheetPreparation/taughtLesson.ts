import type { Day } from '../../core/clock';
import { classDaysOf } from '../../core/days';
import { subjectNamed, type LessonSheetKind, type Subject } from '../../data/timetableLessons';
import { dayOfSheet, sessionOfSheet, type ListedSheet } from '../sheetCopies';
import { minutesOf, type ClassLesson } from '../timetable';
import { sheetTypeOf } from './choices/sheetChoices';
import { lessonOf, weekOf, type SheetFormState } from './form/SheetGeneratorForm';
import { knownSheet, sheetsOfChoice } from './knownSheet';
import { lessonOfSheet, sheetsOfClassLesson, teaches, type KnownSheets } from './lessonSheets';

/** Classes go on within so many days, from the first of August on. */
export const ahead = 60;

export type IsTaught = (lesson: ClassLesson) => boolean;

/**
 * The lesson of the timetable that the sheet is for: the one that the teacher came from, whatever is chosen for it, or one
 * of the day that was written. Else the session has its place in its week of the programme, behind those before it; where
 * that is over, it is the next lesson to come.
 */
export function taughtLesson(state: SheetFormState, known: KnownSheets, from?: ClassLesson): ClassLesson | undefined {
  const { timetable, now } = known;
  const { date } = state.header;
  const isFrom = !date.own || date.text === from?.date;
  if (from && isFrom && sheetsOfClassLesson(from, known).length === 0) return from;
  if (date.own) return inItsLessons(state, (isTaught) => firstWithoutSheet(timetable.on(date.text), known, isTaught));
  const own = knownSheet(state, known.sheets, known.schoolClass);
  const standing = own && lessonOfSheet(own, known);
  if (standing && momentOf(standing.date, standing.end) > now) return standing; // made again before it is held
  return inItsLessons(state, (isTaught) =>
    firstWithoutSheet(timetable.from(latest(now, placeInWeek(state, known, isTaught)), ahead), known, isTaught),
  );
}

/** Some timetables have no lessons for exercises: they are done in those of the subject. */
export function inItsLessons<T>(state: SheetFormState, find: (isTaught: IsTaught) => T | undefined): T | undefined {
  const subject = subjectOf(state);
  if (!subject) return undefined;
  const findIn = (kind: LessonSheetKind) => find((lesson) => teaches(lesson, subject, kind));
  const type = sheetTypeOf(state.choices);
  return (type && findIn(type)) ?? findIn('lecon');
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

/** From when on the chosen session may be held: sessions of its week that have no sheet keep their lessons before it. */
function placeInWeek(state: SheetFormState, known: KnownSheets, isTaught: IsTaught): Date | undefined {
  const { timetable, sheets, schoolClass } = known;
  const chosen = lessonOf(state);
  if (!chosen) return undefined;
  const before = state.lessons
    .slice(0, state.lessons.indexOf(chosen) + 1)
    .filter(({ slot }) => slot === chosen.slot)
    .flatMap((lesson) => {
      const made = sheetsOfChoice(state, sheets, schoolClass, lesson);
      const count = lesson === chosen ? Number(state.choices.session ?? 1) - 1 : (lesson.sessions ?? 1);
      return Array.from({ length: count }, (_, index) => {
        const number = String(index + 1);
        const week = lesson === chosen ? weekOf(state, number) : lesson.week;
        return { week, sheet: made.find((sheet) => sessionOfSheet(sheet) === number) };
      });
    });
  const last = before.findLastIndex(({ sheet }) => sheet);
  const end = last < 0 ? undefined : endOf(before[last]!.sheet!, known);
  const week = weekOf(state);
  const monday = week ? timetable.mondayOfWeek(Number(week)) : undefined;
  if (!monday) return end;
  const left = classDaysOf(monday)
    .flatMap((day) => timetable.plannedOn(day))
    .filter((lesson) => isTaught(lesson) && (!end || momentOf(lesson.date, lesson.start) >= end));
  const without = before.slice(last + 1).filter((session) => session.week === week).length;
  const place = left[Math.min(without, left.length - 1)];
  return latest(momentOf(place?.date ?? monday, place?.start), end);
}

/** When the lesson of a sheet ends; the beginning of its day where that was closed since. */
export function endOf(sheet: ListedSheet, known: KnownSheets): Date | undefined {
  const day = dayOfSheet(sheet);
  return day ? momentOf(day, lessonOfSheet(sheet, known)?.end) : undefined;
}
const momentOf = (day: Day, time = ''): Date => new Date(new Date(`${day}T00:00`).setMinutes(minutesOf(time) ?? 0));
export const latest = (one: Date, other: Date | undefined): Date => (other && other > one ? other : one);

/** As closely as the choices tell it: a lesson of the programme is one of grammar or of conjugation. */
function subjectOf(state: SheetFormState): Subject | undefined {
  const { discipline, subSubject } = state.choices;
  const ofLesson = subjectNamed(lessonOf(state)?.slot ?? '');
  if (ofLesson) return ofLesson;
  return discipline ? { discipline, ...(subSubject && { subSubject }) } : undefined;
}
