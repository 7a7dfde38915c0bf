import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { classDaysOf, mondayOf } from '../../core/days';
import type { PrimaryLevel } from '../../core/levels';
import { isYearOver, schoolYearOf, yearOfPlannedMonth, type SchoolYear } from '../../core/schoolYears';
import { mondayOfClassWeek, schoolCalendar } from '../calendar';
import { addRemediationSessions } from '../remediation';
import { readClassTimetable } from '../timetable';
import type { JournalTemplate, LevelJournal } from './journalTemplates';
import { placedWeek } from './placedWeek';

/**
 * What the programme foresees, on the days of the class's own timetable, with the remediation that was held; nothing for a
 * week that the level doesn't have.
 */
export async function proposedWeek(
  app: App,
  journal: LevelJournal,
  of: { readonly schoolClass: ActiveClass; readonly level: PrimaryLevel },
  week: number,
): Promise<JournalTemplate | undefined> {
  const { schoolClass, level } = of;
  const template = journal.templateOf(week);
  if (!template) return undefined;
  const timetable = await readClassTimetable(app, schoolClass);
  const monday = mondayOfWeek(app, schoolClass, week);
  // Without dates, this week tells the days of the lessons.
  const days = classDaysOf(monday ?? mondayOf(app.platform.clock.today())).map((day) => ({
    lessons: timetable.plannedOn(day),
    closed: monday && timetable.closedBy(day)?.name,
  }));
  const placed = placedWeek(template, journal.columns, level, days);
  return addRemediationSessions(app, { ...placed, monday }, { ...schoolClass, level });
}

/** Nothing where the calendar is not published, nor in a class of a year that is over: it is prepared for another one. */
const mondayOfWeek = (app: App, schoolClass: ActiveClass, week: number): Day | undefined =>
  isYearOver(schoolClass.schoolYear, app.platform.clock.today())
    ? undefined
    : mondayIn(app, yearOfWeek(app, schoolClass, week), week);

/** The school year in which a class holds this week: in the summer, the first ones are those of the year to come. */
export function yearOfWeek(app: App, { schoolYear }: ActiveClass, week: number): SchoolYear {
  const monday = mondayIn(app, schoolYear, week);
  return monday
    ? yearOfPlannedMonth(Number(monday.slice(5, 7)), schoolYear, app.platform.clock.today())
    : schoolYearOf(schoolYear);
}

function mondayIn(app: App, year: string, week: number): Day | undefined {
  const calendar = app.service(schoolCalendar).ofYear(year);
  return calendar && mondayOfClassWeek(calendar, week);
}
