import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { daysOfSchoolYear, schoolYearOf, preparedSchoolYear } from '../../../core/schoolYears';
import { schoolCalendar, schoolYearEnd } from '../../calendar';
import { readClassTimetable } from '../../timetable';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, programmingDates } from '../records/classConfiguration';
import type { TimetableContext } from './slots';

/** With the teacher's own timetable where there is one, and the calendar of the class's year. */
export async function loadTimetableContext(app: App, context: ModuleContext): Promise<TimetableContext> {
  const [lessons, config] = await Promise.all([loadLessons(app, context), loadClassConfig(context)]);
  return { ...lessons, schoolReturn: returnOfYear(context, programmingDates(config).schoolReturn) };
}

/** All of it but what the class itself has stored. */
export async function loadLessons(
  app: App,
  { level, schoolYear, place }: ModuleContext,
): Promise<Omit<TimetableContext, 'schoolReturn'>> {
  const calendar = app.service(schoolCalendar).ofYear(schoolYear);
  const days = calendar
    ? { first: calendar.rentree, last: schoolYearEnd(calendar) }
    : daysOfSchoolYear(schoolYearOf(schoolYear));
  const timetable = await readClassTimetable(app, { classId: place.classroom_id, level, schoolYear });
  return { level, timetable, calendar, days };
}

/** A class of 2027 did not come back to school in 2026: that day was once proposed, and its weeks would begin at 53. */
export const returnOfYear = ({ schoolYear }: Pick<ModuleContext, 'schoolYear'>, day: Day | undefined) =>
  day && preparedSchoolYear(day) >= schoolYearOf(schoolYear) ? day : undefined;
