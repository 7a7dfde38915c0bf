import { useEffect, useReducer } from 'react';
import { useApp } from '../../app';
import { dayOf } from '../../core/clock';
import type { Level } from '../../core/levels';
import { useSchoolYear, type SchoolYearCalendar } from '../calendar';
import { courseHoldsUntil, findNextCourse, type NextCourse } from './nextCourse';
import type { Timetable } from './timetable';
import { useLevelTimetable } from './useTimetables';

/** Kept up to date while the screen is seen, by one timer to the next change; nothing before the first answer. */
export function useNextCourse(level: Level | undefined): NextCourse | undefined {
  const { clock, lifecycle } = useApp().platform;
  const [looked, lookAgain] = useReducer((count: number) => count + 1, 0);
  const timetable = useLevelTimetable(level);
  const now = clock.now();
  const year = useSchoolYear(dayOf(now));
  const course = timetable === 'loading' ? undefined : courseOf(timetable, now, year);
  const until = course && courseHoldsUntil(course, now);
  useEffect(() => {
    if (until === undefined) return;
    const stopTimer = clock.after(until - clock.now().getTime() + 20, lookAgain);
    const ends = [stopTimer, lifecycle.onHidden(stopTimer), lifecycle.onResumed(lookAgain)];
    return () => ends.forEach((end) => end());
  }, [clock, lifecycle, looked, until]);
  return course;
}

const courseOf = (timetable: Timetable | 'unread' | undefined, now: Date, year?: SchoolYearCalendar): NextCourse =>
  typeof timetable === 'object'
    ? findNextCourse(timetable, now, year)
    : { status: timetable === 'unread' ? 'nonLu' : 'indisponible' };
