import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { dayOf, type Day } from '../../../core/clock';
import { daysBetween, frenchDayInYear } from '../../../core/days';
import { useNotifier } from '../../../ui/navigator';
import {
  classWeekNumber,
  nextHoliday,
  useClassDays,
  useSchoolYear,
  type DayOff,
  type SchoolYearCalendar,
} from '../../calendar';
import { useClassTimetable, type ClassLesson } from '../../timetable';
import { welcomeDay } from '../welcomeDay';
import { dayAtAGlance, minuteOf } from './slots';

export interface SchoolDay {
  /** The week of the school year; nothing in the holidays. */
  readonly week: number | undefined;
  /** The week of the lessons that are taught or prepared. */
  readonly programmeWeek: number | undefined;
  /** Why there is no class today. */
  readonly free: string | undefined;
  /** Tells of holidays that begin within two weeks. */
  readonly holidaysSoon: string | undefined;
  /** `loading` while the timetable is being read, `unread` where it could not be; nothing where the level has no single one. */
  readonly slots: readonly ClassLesson[] | 'loading' | 'unread' | undefined;
  /** Once this day is over, or has no class: the lessons to prepare for the next one. */
  readonly nextDay: readonly ClassLesson[];
}

export function calendarDay(
  year: SchoolYearCalendar | undefined,
  today: Day,
  closed: DayOff | undefined,
): Omit<SchoolDay, 'slots' | 'nextDay' | 'programmeWeek'> {
  const next = year && !closed?.holiday ? nextHoliday(year, today) : undefined;
  const soon = next && daysBetween(today, next.debut) <= 14;
  return {
    week: year && classWeekNumber(year, today),
    free: closed && freeText(closed),
    holidaysSoon: soon ? `${next.nom} à partir du ${frenchDayInYear(next.debut)}` : undefined,
  };
}

function freeText({ type, name, holiday }: DayOff): string {
  if (holiday) return `${name} jusqu'au ${frenchDayInYear(holiday.fin)}. Bonnes vacances !`;
  if (type === 'horsAnnee') return `${name}.`;
  const reason = type === 'semaine' ? 'Pas' : `${name} : pas`;
  return `${reason} de classe aujourd'hui. Bonne journée !`;
}

export function useSchoolDay(active: ActiveClass): SchoolDay {
  const now = useNotifier(useApp().service(welcomeDay).now);
  const today = dayOf(now);
  const timetable = useClassTimetable(active);
  const year = useSchoolYear(today);
  const ofCalendar = calendarDay(year, today, useClassDays(active).closedBy(today));
  const { week } = ofCalendar;
  if (typeof timetable !== 'object') return { ...ofCalendar, slots: timetable, nextDay: [], programmeWeek: week };
  const slots = timetable.on(today);
  const isOver = ofCalendar.free ?? (slots.length > 0 && !dayAtAGlance(slots, minuteOf(now)).next);
  const next = isOver ? timetable.dayAfter(today) : undefined;
  return {
    ...ofCalendar,
    slots,
    nextDay: next ? timetable.on(next).filter(({ sheet }) => sheet) : [],
    programmeWeek: next && year ? classWeekNumber(year, next) : week,
  };
}
