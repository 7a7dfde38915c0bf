import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { classDaysOf, mondayOf } from '../../core/days';
import type { PrimaryLevel } from '../../core/levels';
import { isYearOver, yearOfPlannedMonth } from '../../core/schoolYears';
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
function mondayOfWeek(app: App, { schoolYear }: ActiveClass, week: number): Day | undefined {
  const today = app.platform.clock.today();
  const mondayIn = (year: string) => {
    const calendar = isYearOver(year, today) ? undefined : app.service(schoolCalendar).ofYear(year);
    return calendar && mondayOfClassWeek(calendar, week);
  };
  const monday = mondayIn(schoolYear);
  const planned = monday && yearOfPlannedMonth(Number(monday.slice(5, 7)), schoolYear, today);
  return planned && mondayIn(planned);
}
