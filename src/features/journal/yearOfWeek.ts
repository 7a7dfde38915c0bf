import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isYearOver, schoolYearOfDay, yearOfPlannedMonth, type SchoolYear } from '../../core/schoolYears';
import { mondayOfClassWeek, schoolCalendar } from '../calendar';

type ClassOfYear = Pick<ActiveClass, 'schoolYear'>;

/** The school year in which a class holds this week: in the summer, the first ones are those of the year to come. */
export const yearOfWeek = (app: App, { schoolYear }: ClassOfYear, week: number): SchoolYear =>
  yearOfPlannedMonth(Number(mondayIn(app, schoolYear, week)?.slice(5, 7) ?? 9), schoolYear, app.platform.clock.today());

/** The year for which it prepares this week: once its own is over, all are for the one after it. */
export function preparedYearOf(app: App, schoolClass: ClassOfYear, week: number): SchoolYear {
  const today = app.platform.clock.today();
  return isYearOver(schoolClass.schoolYear, today) ? schoolYearOfDay(today) : yearOfWeek(app, schoolClass, week);
}

/** Nothing where the calendar is not published. */
export function mondayIn(app: App, year: string, week: number): Day | undefined {
  const calendar = app.service(schoolCalendar).ofYear(year);
  return calendar && mondayOfClassWeek(calendar, week);
}
