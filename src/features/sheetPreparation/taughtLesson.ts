import type { Day } from '../../core/clock';
import { subjectNamed, type LessonSheetKind, type Subject } from '../../data/timetableLessons';
import type { ClassLesson } from '../timetable';
import { lessonOf, type SheetFormState } from './form/SheetGeneratorForm';
import { sheetTypeOf } from './choices/sheetChoices';
import { sheetsOfClassLesson, teaches, type KnownSheets } from './lessonSheets';

interface Wanted {
  readonly subject: Subject;
  readonly kind?: LessonSheetKind | undefined;
  /** The lesson that the teacher came from. */
  readonly from?: ClassLesson | undefined;
  /** One of this day, and no other. */
  readonly day?: Day | undefined;
}

/** Classes go on within so many days, from the first of August on. */
const ahead = 60;

/** The lesson that the teacher came from, if it is one of this subject; else the next one that has no sheet yet. */
function lessonWithoutSheet(
  known: KnownSheets,
  { subject, kind = 'lecon', from, day }: Wanted,
): ClassLesson | undefined {
  const { timetable, now } = known;
  const hasSheet = (lesson: ClassLesson) => sheetsOfClassLesson(lesson, known).length > 0;
  if (from && !day && teaches(from, subject, kind) && !hasSheet(from)) return from;
  let taken: ClassLesson | undefined;
  for (const lesson of day ? timetable.on(day) : timetable.from(now, ahead))
    if (teaches(lesson, subject, kind)) {
      if (!hasSheet(lesson)) return lesson;
      taken ??= lesson;
    }
  return taken;
}

/** The lesson of the timetable in which the class is taught what is chosen on the form. */
export function taughtLesson(state: SheetFormState, known: KnownSheets, from?: ClassLesson): ClassLesson | undefined {
  const { choices, header } = state;
  const subject = subjectOf(state);
  if (!subject) return from;
  const kind = sheetTypeOf(choices);
  const wanted = { subject, from, day: header.date.own ? header.date.text : undefined };
  // Some timetables have no lessons for exercises: they are done in those of the subject.
  return (kind && lessonWithoutSheet(known, { ...wanted, kind })) ?? lessonWithoutSheet(known, wanted);
}

/** As closely as the choices tell it: a lesson of the programme is one of grammar or of conjugation. */
function subjectOf(state: SheetFormState): Subject | undefined {
  const { discipline, subSubject } = state.choices;
  const ofLesson = subjectNamed(lessonOf(state)?.slot ?? '');
  if (ofLesson) return ofLesson;
  return discipline ? { discipline, ...(subSubject && { subSubject }) } : undefined;
}
