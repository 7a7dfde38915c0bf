import type { Day } from '../../../core/clock';
import { addDays, daysBetween, mondayOf } from '../../../core/days';
import { isPreparatoryLevel, type Level } from '../../../core/levels';
import { classWeekNumber, type SchoolYearCalendar } from '../../calendar';
import type { ClassLesson, ClassTimetable } from '../../timetable';
import type { Discipline } from '../module/paths';
import type { SessionRecord } from '../records/sessions';
import { momentOf } from './momentOf';

/** What tells when a class has remediation. */
export interface TimetableContext {
  readonly level: Level;
  readonly timetable: ClassTimetable;
  readonly calendar: SchoolYearCalendar | undefined;
  /** The school year of the class: no lesson lies outside. */
  readonly days: { readonly first: Day; readonly last: Day };
  /** The day from which the weeks of the module are counted. */
  readonly schoolReturn: Day | undefined;
}
/** A lesson of the timetable that is for remediation; what both disciplines share is `partage`. */
export interface RemediationSlot {
  readonly date: Day;
  /** As the timetable writes them. */
  readonly startTime: string;
  readonly endTime: string;
  readonly discipline: Discipline | 'partage';
  readonly subjectLabel: string;
  readonly weekNumber: number | undefined;
}

/** Names the slot in the sessions: a lesson that is renamed or moved is another slot. */
export const slotKey = ({
  date,
  startTime,
  subjectLabel,
}: Pick<RemediationSlot, 'date' | 'startTime' | 'subjectLabel'>): string => `${date}|${startTime}|${subjectLabel}`;

export const startOfSlot = ({ date, startTime }: RemediationSlot): string => momentOf(date, startTime);

export const hasClasses = ({ timetable }: TimetableContext, day: Day): boolean => !timetable.closedBy(day);

/** The slots from one day to another, both included. A lesson that a timetable has twice is one. */
export function remediationSlots(model: TimetableContext, from: Day, to: Day): readonly RemediationSlot[] {
  const slots = new Map<string, RemediationSlot>();
  const { level, timetable, days } = model;
  for (let date = from > days.first ? from : days.first; date <= to && date <= days.last; date = addDays(date, 1)) {
    const weekNumber = moduleWeekNumber(model, date);
    for (const lesson of timetable.plannedOn(date)) {
      if (lesson.sheet !== 'remediation') continue;
      const { start: startTime, end: endTime, name: subjectLabel } = lesson;
      const slot = { date, startTime, endTime, discipline: disciplineOf(lesson, level), subjectLabel, weekNumber };
      slots.set(slotKey(slot), slot);
    }
  }
  return [...slots.values()];
}

/** The week of the school calendar since the return; while there is no calendar, weeks are simply counted. */
export function moduleWeekNumber(
  { calendar, schoolReturn }: Pick<TimetableContext, 'calendar' | 'schoolReturn'>,
  date: Day,
): number | undefined {
  if (calendar) return classWeekNumber(calendar, date, schoolReturn);
  if (!schoolReturn) return undefined;
  const days = daysBetween(mondayOf(schoolReturn), date);
  return days < 0 ? undefined : Math.floor(days / 7) + 1;
}

/** The week of the class journal that a session belongs to: the calendar may have changed since it was planned. */
export const schoolWeekOf = (
  { date = '', semaine_scolaire, semaine_scolaire_confirmee }: SessionRecord['donnees'],
  model: Pick<TimetableContext, 'calendar' | 'schoolReturn'>,
): number | null => (semaine_scolaire_confirmee ? semaine_scolaire : moduleWeekNumber(model, date)) ?? null;

function disciplineOf({ subjects }: ClassLesson, level: Level): Discipline | 'partage' {
  if (subjects.length === 1 && subjects[0]!.discipline === 'Mathematiques') return 'mathematiques';
  if (isPreparatoryLevel(level)) return 'lecture_ecriture';
  return subjects.length === 1 ? 'lecture' : 'partage';
}
