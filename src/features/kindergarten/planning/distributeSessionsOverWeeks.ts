import type { Day } from '../../../core/clock';
import { addDays, mondayOf } from '../../../core/days';
import type { KindergartenLevel } from '../../../core/levels';
import { isHolidayWeek, type SchoolYearCalendar } from '../../calendar';
import { sessionsOfLesson } from '../programme/sessionsOfLesson';
import type { KindergartenReferential, Lesson, NamedSession } from '../programme/programme';
import { weekNumber } from './plannedSessions';
import { guideProgression, guideWeeks } from './guideProgression';

export interface SessionPlacement {
  readonly lesson: Lesson;
  readonly session: NamedSession;
  /** The Monday of its week. */
  readonly date: Day;
  /** That of the school calendar; where it is not known, counted from the beginning of the period. */
  readonly week: number;
}

/**
 * Spreads the sessions of a discipline over the weeks of a period, that of its first day and that of its last included.
 * Weeks of holidays are left out where the calendar is known, and so is what was done already.
 */
export function distributeSessionsOverWeeks(
  programme: KindergartenReferential,
  section: KindergartenLevel,
  discipline: string,
  start: Day,
  end: Day,
  calendar?: SchoolYearCalendar,
  done: ReadonlySet<string> = new Set(),
): SessionPlacement[] {
  const mondays: Day[] = [];
  for (let monday = mondayOf(start); monday <= mondayOf(end); monday = addDays(monday, 7))
    if (!calendar || !isHolidayWeek(calendar, monday)) mondays.push(monday);
  const weeks = mondays.length;
  if (weeks === 0) return [];
  const place = (week: number) => {
    const date = mondays[week]!;
    return { date, week: weekNumber(calendar, date) ?? week + 1 };
  };

  const sessions = sessionsInOrder(programme, section, discipline).filter(({ session }) => !done.has(session.id));
  const guide = guideProgression(section, discipline);
  if (!guide)
    return sessions.map((one, index) => ({ ...one, ...place(Math.floor((index * weeks) / sessions.length)) }));
  // what the guide doesn't place comes after everything that it does
  const guideWeekOf = ({ session }: Taught) => guide.get(session.id) ?? guideWeeks + 1;
  const before = Math.min(guideWeeks, ...sessions.map(guideWeekOf)) - 1;
  return sessions
    .sort((one, other) => guideWeekOf(one) - guideWeekOf(other))
    .map((one) => ({
      ...one,
      ...place(Math.floor(((Math.min(guideWeekOf(one), guideWeeks) - 1 - before) * weeks) / (guideWeeks - before))),
    }));
}

type Taught = Pick<SessionPlacement, 'lesson' | 'session'>;

/** A session that two lessons share is taught once, in the first of them. */
function sessionsInOrder(programme: KindergartenReferential, section: KindergartenLevel, discipline: string): Taught[] {
  const taught = new Map<string, Taught>();
  for (const lesson of programme.lessonsOfSectionDiscipline(section, discipline))
    for (const session of sessionsOfLesson(programme, section, discipline, lesson.id))
      if (!taught.has(session.id)) taught.set(session.id, { lesson, session });
  return [...taught.values()];
}
