import type { App } from '../../app';
import { dayOf } from '../../core/clock';
import { addDays, weekday, weekdayNames } from '../../core/days';
import type { Level } from '../../core/levels';
import { holidayOn, schoolCalendar, schoolYearForDate, type SchoolYearCalendar } from '../calendar';
import { activitiesOn, minutesOf, timetables, type Timetable } from './timetable';

/** What a class does now, or does next. */
export type NextCourse =
  | { readonly status: 'indisponible' | 'plusieursGrilles' }
  | {
      readonly status: 'enCours' | 'prochain';
      readonly activity: string;
      /** `08h00` */
      readonly start: string;
      readonly end: string;
      /** `Jeudi` */
      readonly dayLabel: string;
      readonly today: boolean;
    };

/**
 * The first activity that has not ended, within a week and outside the holidays; the flag ceremony and transitions are no
 * course.
 */
export function nextCourse(timetable: Timetable, now: Date, year?: SchoolYearCalendar): NextCourse {
  const today = dayOf(now);
  const minute = now.getHours() * 60 + now.getMinutes();
  for (let offset = 0; offset <= 7; offset++) {
    const day = addDays(today, offset);
    if (year && holidayOn(year, day)) continue;
    for (const { activite, debut, fin } of activitiesOn(timetable, day)) {
      const name = activite.trim().toLowerCase();
      if (name.includes('salut aux couleurs') || name === 'transition') continue;
      const [start, end] = [minutesOf(debut), minutesOf(fin)];
      if (start === undefined || end === undefined || (offset === 0 && minute >= end)) continue;
      return {
        status: offset === 0 && minute >= start ? 'enCours' : 'prochain',
        activity: activite,
        start: debut.replaceAll('H', 'h'),
        end: fin.replaceAll('H', 'h'),
        dayLabel: weekdayNames[weekday(day) - 1]!,
        today: offset === 0,
      };
    }
  }
  return { status: 'indisponible' };
}

/** Never fails: a timetable that can't be read is one that is not there. */
export async function findNextCourse(app: App, level: Level | undefined): Promise<NextCourse> {
  const timetable =
    level &&
    (await app
      .service(timetables)
      .ofLevel(level)
      .catch(() => undefined));
  if (timetable === 'several') return { status: 'plusieursGrilles' };
  if (!timetable) return { status: 'indisponible' };
  const { clock } = app.platform;
  const calendar = app.service(schoolCalendar).current();
  return nextCourse(timetable, clock.now(), schoolYearForDate(calendar, clock.today()));
}
