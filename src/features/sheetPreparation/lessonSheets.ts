import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { compareTexts } from '../../core/compareTexts';
import { writtenDay } from '../../core/days';
import { plainWords } from '../../core/labels';
import { textOf } from '../../data/json';
import { isSameSubject, readLesson, type LessonSheetKind, type Subject } from '../../data/timetableLessons';
import { dayOfSheet, sessionOfSheet, type ListedSheet } from '../sheetCopies';
import type { ClassLesson, ClassTimetable } from '../timetable';

/** As the remediation module names the lessons that its sessions stand in, behind their class. */
const lessonOfDay = (classId: string, { date, start, name }: Pick<ClassLesson, 'date' | 'start' | 'name'>) =>
  [classId, date, start, name].join('|');

/** Each time that a timetable is read it has lessons of its own. */
export const isSameLesson = (one: ClassLesson, other: ClassLesson): boolean =>
  lessonOfDay('', one) === lessonOfDay('', other);

export interface KnownSheets {
  readonly schoolClass: ActiveClass;
  readonly timetable: ClassTimetable;
  readonly sheets: readonly ListedSheet[];
  readonly now: Date;
}

/** What a sheet is made for. */
interface Purpose {
  readonly subjects: readonly Subject[];
  readonly kind: LessonSheetKind;
  /** Of its lesson of the timetable; missing where that was not known. */
  readonly name?: string | undefined;
  readonly start?: string | undefined;
}

/** Whether a lesson is taught with a sheet of this kind and subject. */
export const teaches = (lesson: ClassLesson, subject: Subject, kind: LessonSheetKind = 'lecon'): boolean =>
  lesson.sheet === kind &&
  (lesson.subjects.some((own) => isSameSubject(own, subject)) || (lesson.subjects.length === 0 && !isOwn(lesson)));

/** A lesson whose name says nothing to the application: what it teaches is up to the teacher who comes from it. */
const isOwn = ({ sheet, subjects }: ClassLesson): boolean => sheet === 'lecon' && subjects.length === 0;

/**
 * The sheets of the lessons of one day, the newest first: each serves the lesson that it was made for, and no other one. In
 * the kindergarten a session is held again on the days that follow, until the next one of its kind has a sheet.
 */
export function sheetsOfLessons(
  lessons: readonly ClassLesson[],
  sheets: readonly ListedSheet[],
  { classId, level }: Pick<ActiveClass, 'classId' | 'level'>,
  now: Date,
): ReadonlyMap<ClassLesson, readonly ListedSheet[]> {
  const served = new Map(lessons.map((lesson) => [lesson, [] as ListedSheet[]]));
  const [first] = lessons;
  if (!first) return served;
  /** Where each session has its place: what is made of it once more stands there too. */
  const places = new Map<string, ClassLesson>();
  const ofDay = sheets
    .filter((sheet) => sheet.id && sheet.level === level && isForDay(sheet, first.date, now))
    .toSorted((one, other) => rankOf(one) - rankOf(other) || momentOf(one) - momentOf(other));
  for (const sheet of ofDay) {
    const { entry, onPhone } = sheet;
    const purpose = purposeOf(sheet);
    const fitOf = (lesson: ClassLesson) =>
      onPhone ? Number(entry['creneau'] === lessonOfDay(classId, lesson)) : fit(purpose, lesson);
    const best = Math.max(...lessons.map(fitOf));
    if (best === 0) continue;
    const fitting = lessons.filter((lesson) => fitOf(lesson) === best);
    const session = ['position', 'seance', 'type_fiche'].map((key) => textOf(entry[key])).join('|');
    const known = places.get(session);
    const place =
      (known && fitting.includes(known) ? known : fitting.find((lesson) => served.get(lesson)!.length === 0)) ??
      fitting[0]!;
    places.set(session, place);
    served.get(place)!.unshift(sheet);
  }
  for (const [lesson, ofLesson] of served) {
    const begun = (sheet: ListedSheet) => dayOfSheet(sheet) ?? first.date;
    const last = ofLesson.map(begun).toSorted(compareTexts).at(-1);
    served.set(
      lesson,
      ofLesson.filter((sheet) => begun(sheet) === last),
    );
  }
  return served;
}

/** Those of one lesson. */
export function sheetsOfClassLesson(
  lesson: ClassLesson,
  { schoolClass, timetable, sheets, now }: KnownSheets,
): readonly ListedSheet[] {
  const ofDay = timetable.on(lesson.date);
  const place = ofDay.find((one) => isSameLesson(one, lesson)); // in the timetable as it is now
  return (place && sheetsOfLessons(ofDay, sheets, schoolClass, now).get(place)) ?? [];
}

/** The lesson that a sheet serves; nothing where its day is not told, or was closed since. */
export function lessonOfSheet(sheet: ListedSheet, known: KnownSheets): ClassLesson | undefined {
  const day = dayOfSheet(sheet);
  if (!day) return undefined;
  return known.timetable.on(day).find((lesson) => sheetsOfClassLesson(lesson, known).includes(sheet));
}

/** A sheet serves its own day, or the days of its session; one without a date any day, for a month. */
function isForDay({ entry, generated, onPhone }: ListedSheet, day: Day, now: Date): boolean {
  if (onPhone) return true; // the lesson that it names has its day
  const date = textOf(entry['date'])?.trim();
  const first = writtenDay(date ?? '');
  if (first) return first === day || (first < day && day <= (textOf(entry['dernier_jour']) ?? ''));
  if (date) return false;
  return generated !== undefined && now.getTime() - generated.getTime() <= 30 * 86_400_000;
}

/** Those that tell their lesson take their places first, then those of this day, by their sessions. */
function rankOf(sheet: ListedSheet): number {
  const { entry } = sheet;
  return (entry['heure'] ? 0 : 1000) + (entry['date'] ? 0 : 1000) + Number(sessionOfSheet(sheet) ?? 0);
}
const momentOf = ({ generated }: ListedSheet): number => generated?.getTime() ?? 0;

function purposeOf({ entry, discipline, level }: ListedSheet): Purpose {
  const name = textOf(entry['creneau'])?.trim();
  const { subjects, sheet } = readLesson(name || textOf(entry['sous_matiere'])?.trim() || discipline, level ?? '');
  const type = textOf(entry['type_fiche']);
  const kind = type === 'exercices' || type === 'approfondissement' ? type : (sheet ?? 'lecon');
  return { subjects, kind, name, start: textOf(entry['heure']) };
}

/** 0 where it is not for this lesson; more for the name that it was made for, most with its time. */
function fit({ subjects, kind, name, start }: Purpose, lesson: ClassLesson): number {
  const isNamed = !!name && plainWords(name) === plainWords(lesson.name);
  if (isNamed && start === lesson.start) return 3; // whatever was chosen for it
  if (lesson.sheet !== kind) return 0;
  if (isNamed) return 2;
  return Number(subjects.some((subject) => teaches(lesson, subject, kind)));
}
