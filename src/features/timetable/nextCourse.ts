import { dayOf, type Day } from '../../core/clock';
import { addDays, weekday, weekdayNames } from '../../core/days';
import { holidayOn, type SchoolYearCalendar } from '../calendar';
import { normaliseClockText } from './clockTexts';
import { activitiesOn, classSessions, minutesOf, type Timetable, type TimetableActivity } from './timetable';

/** What a class does now, or does next. */
export type NextCourse =
  | { readonly status: 'indisponible' | 'nonLu' }
  | {
      readonly status: 'enCours' | 'prochain';
      readonly activity: string;
      /** As the timetable has it. */
      readonly lesson: TimetableActivity;
      /** `08:00` */
      readonly start: string;
      readonly end: string;
      /** `Jeudi` */
      readonly dayLabel: string;
      readonly today: boolean;
      readonly day: Day;
    };

/** The flag ceremony and transitions are none. */
const isCourse = (activity: string): boolean => !/salut aux couleurs|^transition$/i.test(activity.trim());

/** The first course, or the first that is `wanted`, that has not ended, within a week and outside the holidays. */
export function findNextCourse(
  timetable: Timetable,
  now: Date,
  year?: SchoolYearCalendar,
  wanted = isCourse,
): NextCourse {
  const today = dayOf(now);
  const minute = now.getHours() * 60 + now.getMinutes();
  for (let offset = 0; offset <= 7; offset++) {
    const day = addDays(today, offset);
    if (year && holidayOn(year, day)) continue;
    for (const lesson of classSessions(activitiesOn(timetable, day), timetable.niveau)) {
      const { activite, debut, fin } = lesson;
      if (!wanted(activite)) continue;
      const [start, end] = [minutesOf(debut), minutesOf(fin)];
      if (start === undefined || end === undefined || (offset === 0 && minute >= end)) continue;
      return {
        status: offset === 0 && minute >= start ? 'enCours' : 'prochain',
        activity: activite,
        lesson,
        start: normaliseClockText(debut),
        end: normaliseClockText(fin),
        dayLabel: weekdayNames[weekday(day) - 1]!,
        day,
        today: offset === 0,
      };
    }
  }
  return { status: 'indisponible' };
}

/** What a sheet may be prepared for: neither a break nor the ceremony of the morning. */
export const isTeaching = (activity: string): boolean =>
  !/r[ée]cr[ée]|accueil|salut aux couleurs|pause|cantine|d[ée]jeuner/i.test(activity);

/** The moment up to which the answer holds: the start or the end of the course, or midnight. */
export function courseHoldsUntil(course: NextCourse, now: Date): number {
  const time = 'activity' in course && course.today && (course.status === 'enCours' ? course.end : course.start);
  const minute = (time && minutesOf(time)) || 24 * 60;
  return new Date(now.getFullYear(), now.getMonth(), now.getDate(), 0, minute).getTime();
}
