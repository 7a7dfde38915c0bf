import { useApp } from '../../../app';
import { dayOf, type Day } from '../../../core/clock';
import { plainWords } from '../../../core/labels';
import type { Level } from '../../../core/levels';
import { classWeekAfter, useSchoolYear, type SchoolYearCalendar } from '../../calendar';
import { findNextCourse, isRemediation, useLevelTimetable, type Timetable } from '../../timetable';
import { lessonOf, type SheetFormState } from '../form/SheetGeneratorForm';

/** The next day on which the class has the chosen lesson, where the timetable tells. */
export function useLessonDay(level: Level, state: SheetFormState): Day | undefined {
  const { clock } = useApp().platform;
  const timetable = useLevelTimetable(level);
  const year = useSchoolYear(clock.today());
  const slot = lessonOf(state)?.slot;
  return slot && typeof timetable === 'object' ? nextLessonDay(timetable, slot, clock.now(), year) : undefined;
}

/** Within a week, or in the one in which classes go on: many sheets are made in the holidays. */
export function nextLessonDay(
  timetable: Timetable,
  slot: string,
  now: Date,
  year: SchoolYearCalendar | undefined,
): Day | undefined {
  const dayFrom = (moment: Date) => {
    const course = findNextCourse(timetable, moment, year, (activity) => isLessonOf(activity, slot));
    return 'day' in course ? course.day : undefined;
  };
  const week = year && classWeekAfter(year, dayOf(now));
  return dayFrom(now) ?? (week && dayFrom(new Date(`${week.firstClassDay}T00:00`)));
}

/** « Écriture (Graphisme) » serves both. */
const isLessonOf = (activity: string, slot: string): boolean =>
  !isRemediation(activity) && activity.split(/[()]/).some((name) => plainWords(name) === plainWords(slot));
