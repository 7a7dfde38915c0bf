import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { useNotifier } from '../../ui/navigator';
import { schoolCalendar } from './calendarService';
import type { SchoolYearCalendar } from './schoolCalendar';
import { schoolYearForDate } from './schoolDays';

/** The school year in force on a day, kept in step with the calendar that the backend sends. */
export function useSchoolYear(day: Day): SchoolYearCalendar | undefined {
  const calendar = useApp().service(schoolCalendar);
  useNotifier(calendar.calendarChanges);
  return schoolYearForDate(calendar.current(), day);
}

/** That of a class, whatever the day. */
export function useCalendarOfYear(year: string): SchoolYearCalendar | undefined {
  const calendar = useApp().service(schoolCalendar);
  useNotifier(calendar.calendarChanges);
  return calendar.ofYear(year);
}
