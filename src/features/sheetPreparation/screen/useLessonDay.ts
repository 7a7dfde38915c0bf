import { useApp } from '../../../app';
import type { Day } from '../../../core/clock';
import { plainWords } from '../../../core/labels';
import type { Level } from '../../../core/levels';
import { useSchoolYear } from '../../calendar';
import { findNextCourse, isRemediation, useLevelTimetable } from '../../timetable';
import { lessonOf, type SheetFormState } from '../form/SheetGeneratorForm';

/** The next day on which the class has the chosen lesson, where the timetable tells. */
export function useLessonDay(level: Level, state: SheetFormState): Day | undefined {
  const { clock } = useApp().platform;
  const timetable = useLevelTimetable(level);
  const year = useSchoolYear(clock.today());
  const slot = lessonOf(state)?.slot;
  if (!slot || typeof timetable !== 'object') return undefined;
  const course = findNextCourse(timetable, clock.now(), year, (activity) => isLessonOf(activity, slot));
  return 'day' in course ? course.day : undefined;
}

/** « Écriture (Graphisme) » serves both. */
const isLessonOf = (activity: string, slot: string): boolean =>
  !isRemediation(activity) && activity.split(/[()]/).some((name) => plainWords(name) === plainWords(slot));
