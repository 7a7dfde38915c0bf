import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { daysOfSchoolYear, schoolYearOf, preparedSchoolYear } from '../../../core/schoolYears';
import { schoolCalendar, schoolYearEnd } from '../../calendar';
import { timetables } from '../../timetable';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, programmingDates } from '../records/classConfiguration';
import type { TimetableContext } from './slots';

/** With the teacher's own timetable where there is one, and the calendar of the class's year. */
export async function loadTimetableContext(app: App, context: ModuleContext): Promise<TimetableContext> {
  const service = app.service(timetables);
  const [official, config] = await Promise.all([
    service.loadOfficialTimetables(context.level),
    loadClassConfig(context),
  ]);
  const calendar = app.service(schoolCalendar).ofYear(context.schoolYear);
  const { first, last } = daysOfSchoolYear(schoolYearOf(context.schoolYear));
  return {
    path: context.path,
    timetables: official.map((grid) => service.own(grid) ?? grid),
    calendar,
    days: calendar ? { first: calendar.rentree, last: schoolYearEnd(calendar) } : { first, last },
    schoolReturn: returnOfYear(context, programmingDates(config).schoolReturn),
  };
}

/** A class of 2027 did not come back to school in 2026: that day was once proposed, and its weeks would begin at 53. */
export const returnOfYear = ({ schoolYear }: Pick<ModuleContext, 'schoolYear'>, day: Day | undefined) =>
  day && preparedSchoolYear(day) >= schoolYearOf(schoolYear) ? day : undefined;
