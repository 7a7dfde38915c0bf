import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { useNotifier } from '../../ui/navigator';
import { schoolCalendar } from './calendarService';
import { classDays, type ClassDays } from './classDays';
import type { SchoolYearCalendar } from './schoolCalendar';
import { classWeekToPlan, schoolYearForDate } from './schoolDays';
import { usualClassWeek } from './usualWeeks';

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

/** The class week that is prepared at this moment. */
export function useWeekToPlan(): number | undefined {
  const { clock } = useApp().platform;
  const year = useSchoolYear(clock.today());
  return (year && classWeekToPlan(year, clock.now())?.number) ?? usualClassWeek(clock.today());
}

/** On which days a class has lessons, by the school calendar and by its register; without one, by the calendar alone. */
export const useClassDays = (schoolClass: Pick<ActiveClass, 'classId' | 'schoolYear'> | undefined): ClassDays =>
  useNotifier(useApp().service(classDays).of(schoolClass));
