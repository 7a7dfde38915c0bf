import { dayOf } from '../../core/clock';
import { weekday, weekdayNames } from '../../core/days';
import type { ClassLesson, ClassTimetable } from './classTimetable';
import { minutesOf } from './timetable';

/** What a class does now, or does next. */
export type NextCourse =
  | { readonly status: 'indisponible' | 'nonLu' }
  | {
      readonly status: 'enCours' | 'prochain';
      readonly lesson: ClassLesson;
      /** `Jeudi` */
      readonly dayLabel: string;
      readonly today: boolean;
    };

/** The first lesson that has not ended, within a week. */
export function findNextCourse(timetable: ClassTimetable, now: Date): NextCourse {
  const today = dayOf(now);
  for (const lesson of timetable.from(now, 7)) {
    const start = minutesOf(lesson.start);
    if (lesson.isPause || start === undefined || minutesOf(lesson.end) === undefined) continue;
    const isToday = lesson.date === today;
    return {
      status: isToday && now.getHours() * 60 + now.getMinutes() >= start ? 'enCours' : 'prochain',
      lesson,
      dayLabel: weekdayNames[weekday(lesson.date) - 1]!,
      today: isToday,
    };
  }
  return { status: 'indisponible' };
}

/** The moment up to which the answer holds: the start or the end of the course, or midnight. */
export function courseHoldsUntil(course: NextCourse, now: Date): number {
  const time = 'lesson' in course && course.today && course.lesson[course.status === 'enCours' ? 'end' : 'start'];
  const minute = (time && minutesOf(time)) || 24 * 60;
  return new Date(now.getFullYear(), now.getMonth(), now.getDate(), 0, minute).getTime();
}
