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
  const schoolYear = yearOfWeek(app, schoolClass, week);
  const timetable = await readClassTimetable(app, { ...schoolClass, schoolYear });
  // A class of a year that is over has no dates: it is prepared for another one.
  const isOver = isYearOver(schoolYear, app.platform.clock.today());
  const monday = isOver ? undefined : mondayIn(app, schoolYear, week);
  // Without dates, this week tells the days of the lessons.
  const days = classDaysOf(monday ?? mondayOf(app.platform.clock.today())).map((day) => ({
    lessons: timetable.plannedOn(day, week),
    closed: monday && timetable.closedBy(day)?.name,
  }));
  const placed = placedWeek(template, journal.columns, level, days);
  return addRemediationSessions(app, { ...placed, monday }, { ...schoolClass, level });
}

/** The school year in which a class holds this week: in the summer, the first ones are those of the year to come. */
export function yearOfWeek(app: App, { schoolYear }: ActiveClass, week: number): SchoolYear {
  const monday = mondayIn(app, schoolYear, week);
  return monday
    ? yearOfPlannedMonth(Number(monday.slice(5, 7)), schoolYear, app.platform.clock.today())
    : schoolYearOf(schoolYear);
}

/** Nothing where the calendar is not published. */
function mondayIn(app: App, year: string, week: number): Day | undefined {
  const calendar = app.service(schoolCalendar).ofYear(year);
  return calendar && mondayOfClassWeek(calendar, week);
}
