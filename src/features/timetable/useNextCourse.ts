/*
 * Finds the course to show now and renders again when that answer runs out. Each render reads the
 * clock and derives the course and the moment until which it holds; the effect sets one timer to
 * that moment, and the timer merely raises a counter, which starts the round again.
 */
import { useEffect, useReducer } from 'react';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { courseHoldsUntil, findNextCourse, type NextCourse } from './nextCourse';
import { useClassTimetable } from './useTimetables';

/** Kept up to date while the screen is seen, by one timer to the next change; nothing before the first answer. */
export function useNextCourse(schoolClass: ActiveClass): NextCourse | undefined {
  const { clock, lifecycle } = useApp().platform;
  const [looked, lookAgain] = useReducer((count: number) => count + 1, 0);
  const timetable = useClassTimetable(schoolClass);
  const now = clock.now();
  const course = timetable === 'loading' ? undefined : courseOf(timetable, now);
  const until = course && courseHoldsUntil(course, now);
  useEffect(() => {
    if (until === undefined) return;
    // The 20 ms carry the clock past the boundary, so the new render doesn't find the old course:
    // an end 500 ms away gives a timer of 520 ms.
    const stopTimer = clock.after(until - clock.now().getTime() + 20, lookAgain);
    // Resuming raises the count, a dependency of the effect, so the timer stopped on hiding is set
    // anew even where the end is unchanged.
    const ends = [stopTimer, lifecycle.onHidden(stopTimer), lifecycle.onResumed(lookAgain)];
    return () => ends.forEach((end) => end());
  }, [clock, lifecycle, looked, until]);
  return course;
}

const courseOf = (timetable: ReturnType<typeof useClassTimetable>, now: Date): NextCourse =>
  typeof timetable === 'object'
    ? findNextCourse(timetable, now)
    : { status: timetable === 'unread' ? 'nonLu' : 'indisponible' };
