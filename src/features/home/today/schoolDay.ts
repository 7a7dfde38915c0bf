import { useApp } from '../../../app';
import type { Day } from '../../../core/clock';
import { daysBetween, frenchDayInYear } from '../../../core/days';
import type { Level } from '../../../core/levels';
import { useNotifier } from '../../../ui/navigator';
import { classWeekNumber, holidayOn, nextHoliday, useSchoolYear, type SchoolYearCalendar } from '../../calendar';
import {
  activitiesOn,
  classSessions,
  weekdayToDayKey,
  useLevelTimetable,
  type TimetableActivity,
} from '../../timetable';
import { welcomeDay } from '../welcomeDay';

export interface SchoolDay {
  /** The week of the school year; nothing in the holidays. */
  readonly week: number | undefined;
  /** Why there is no class today. */
  readonly free: string | undefined;
  /** Tells of holidays that begin within two weeks. */
  readonly holidaysSoon: string | undefined;
  /** `loading` while the timetable is being read, `unread` where it could not be; nothing where the level has no single one. */
  readonly slots: readonly TimetableActivity[] | 'loading' | 'unread' | undefined;
}

export function calendarDay(year: SchoolYearCalendar | undefined, today: Day): Omit<SchoolDay, 'slots'> {
  const holiday = year && holidayOn(year, today);
  const next = year && !holiday ? nextHoliday(year, today) : undefined;
  const soon = next && daysBetween(today, next.debut) <= 14;
  return {
    week: year && classWeekNumber(year, today),
    free: holiday
      ? `${holiday.nom} jusqu'au ${frenchDayInYear(holiday.fin)}. Bonnes vacances !`
      : weekdayToDayKey(today)
        ? undefined
        : "Pas de classe aujourd'hui. Bonne journée !",
    holidaysSoon: soon ? `${next.nom} à partir du ${frenchDayInYear(next.debut)}` : undefined,
  };
}

export function useSchoolDay(level: Level | undefined): SchoolDay {
  const { today } = useNotifier(useApp().service(welcomeDay).day);
  const timetable = useLevelTimetable(level);
  return {
    ...calendarDay(useSchoolYear(today), today),
    slots: typeof timetable === 'object' ? classSessions(activitiesOn(timetable, today), level) : timetable,
  };
}
