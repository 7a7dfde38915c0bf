import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import type { Day } from '../../../core/clock';
import { daysBetween, frenchWeekdayDate } from '../../../core/days';
import type { Level } from '../../../core/levels';
import { useNotifier } from '../../../ui/navigator';
import {
  classWeekNumber,
  holidayOn,
  nextHoliday,
  schoolCalendar,
  schoolYearForDate,
  type SchoolYearCalendar,
} from '../../calendar';
import { activitiesOn, classDayKey, timetables, type TimetableActivity } from '../../timetable';
import { welcomeDay } from '../welcomeDay';

export interface SchoolDay {
  /** The week of the school year; nothing in the holidays. */
  readonly week: number | undefined;
  /** Why there is no class today. */
  readonly free: string | undefined;
  /** Tells of holidays that begin within two weeks. */
  readonly holidaysSoon: string | undefined;
  /** Nothing while the timetable is being read, or where the level has no single one. */
  readonly slots: readonly TimetableActivity[] | undefined;
}

/** `vendredi 18 décembre`, `lundi 1er mars` */
const inWords = (day: Day): string => frenchWeekdayDate(day).toLowerCase().replace(' 1 ', ' 1er ');

export function calendarDay(year: SchoolYearCalendar | undefined, today: Day): Omit<SchoolDay, 'slots'> {
  const holiday = year && holidayOn(year, today);
  const next = year && !holiday ? nextHoliday(year, today) : undefined;
  const soon = next && daysBetween(today, next.debut) <= 14;
  return {
    week: year && classWeekNumber(year, today),
    free: holiday
      ? `${holiday.nom} jusqu’au ${inWords(holiday.fin)}. Bonnes vacances !`
      : classDayKey(today)
        ? undefined
        : 'Pas de classe aujourd’hui. Bonne journée !',
    holidaysSoon: soon ? `${next.nom} à partir du ${inWords(next.debut)}` : undefined,
  };
}

/** The school year in force, kept in step with the calendar that the backend sends. */
export function useSchoolYear(): SchoolYearCalendar | undefined {
  const app = useApp();
  const { today } = useNotifier(app.service(welcomeDay).day);
  const calendar = app.service(schoolCalendar);
  useNotifier(calendar.changes);
  return schoolYearForDate(calendar.current(), today);
}

export function useSchoolDay(level: Level | undefined): SchoolDay {
  const app = useApp();
  const { today } = useNotifier(app.service(welcomeDay).day);
  const [read, setRead] = useState<{ of: string; slots: readonly TimetableActivity[] }>();
  const wanted = `${level} ${today}`;
  useEffect(() => {
    let current = true;
    const load = async (of: Level) => {
      const timetable = await app.service(timetables).ofLevel(of);
      if (current && timetable && timetable !== 'several')
        setRead({ of: wanted, slots: activitiesOn(timetable, today) });
    };
    if (level) load(level).catch(() => {}); // the card goes without
    return () => void (current = false);
  }, [app, level, today, wanted]);
  return { ...calendarDay(useSchoolYear(), today), slots: read?.of === wanted ? read.slots : undefined };
}
