import type { App } from '../../../app';
import { schoolCalendar, schoolYearForDate } from '../../calendar';
import { timetables } from '../../timetable';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, programmingDates } from '../records/classConfiguration';
import type { TimetableContext } from './slots';

/** With the teacher's own timetable where there is one, and the calendar in force today. */
export async function loadTimetableContext(app: App, context: ModuleContext): Promise<TimetableContext> {
  const service = app.service(timetables);
  const [official, config] = await Promise.all([
    service.loadOfficialTimetables(context.level),
    loadClassConfig(context),
  ]);
  return {
    path: context.path,
    timetables: official.map((grid) => service.own(grid) ?? grid),
    calendar: schoolYearForDate(app.service(schoolCalendar).current(), app.platform.clock.today()),
    schoolReturn: programmingDates(config).schoolReturn,
  };
}
