import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { classDaysOf, mondayOf } from '../../core/days';
import type { PrimaryLevel } from '../../core/levels';
import { isYearOver, schoolYearOfDay } from '../../core/schoolYears';
import { addRemediationSessions } from '../remediation';
import { readClassTimetable } from '../timetable';
import type { JournalTemplate, LevelJournal } from './journalTemplates';
import { placedWeek } from './placedWeek';
import { mondayIn, yearOfWeek } from './yearOfWeek';

/**
 * What the programme foresees, on the days of the class's own timetable, with the remediation that was held; nothing for a
 * week that the level doesn't have. `chosen`: the Monday of a class that is behind, or `null` for a week without a date; else
 * it is the calendar's.
 */
export async function proposedWeek(
  app: App,
  journal: LevelJournal,
  of: { readonly schoolClass: ActiveClass; readonly level: PrimaryLevel },
  week: number,
  chosen?: Day | null,
): Promise<JournalTemplate | undefined> {
  const { schoolClass, level } = of;
  const template = journal.templateOf(week);
  if (!template) return undefined;
  const planned = yearOfWeek(app, schoolClass, week);
  // A class of a year that is over has no dates: it is prepared for another one.
  const isOver = isYearOver(planned, app.platform.clock.today());
  const monday = (chosen === undefined && !isOver ? mondayIn(app, planned, week) : chosen) ?? undefined;
  const schoolYear = monday ? schoolYearOfDay(monday) : planned;
  const timetable = await readClassTimetable(app, { ...schoolClass, schoolYear });
  // Without dates, this week tells the days of the lessons.
  const days = classDaysOf(monday ?? mondayOf(app.platform.clock.today())).map((day) => ({
    lessons: timetable.plannedOn(day, week),
    closed: monday && timetable.closedBy(day)?.name,
  }));
  const placed = placedWeek(template, journal.columns, level, days);
  return addRemediationSessions(app, { ...placed, monday }, { ...schoolClass, level });
}
