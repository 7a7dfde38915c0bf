import type { Day } from '../../../core/clock';
import { addDays, daysBetween, mondayOf } from '../../../core/days';
import { isPreparatoryLevel } from '../../../core/levels';
import { classWeekNumber, type ClassDays, type SchoolYearCalendar } from '../../calendar';
import { readLesson } from '../../../data/timetableLessons';
import { isSection, timetableOfWeek, weekdayToDayKey, type Timetable } from '../../timetable';
import type { Discipline } from '../module/paths';
import type { SessionRecord } from '../records/sessions';
import { momentOf } from './momentOf';

/** What tells when a class has remediation. */
export interface TimetableContext {
  /** One for the whole year, or one for each part of it. */
  readonly timetables: readonly Timetable[];
  readonly calendar: SchoolYearCalendar | undefined;
  /** Which days have no class, by the calendar or by the class's register. */
  readonly classDays: ClassDays;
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

export const hasClasses = ({ classDays }: TimetableContext, day: Day): boolean => !classDays.closedBy(day);

/** The slots from one day to another, both included. A lesson that a timetable has twice is one. */
export function remediationSlots(model: TimetableContext, from: Day, to: Day): readonly RemediationSlot[] {
  const slots = new Map<string, RemediationSlot>();
  const { first, last } = model.days;
  for (let date = from > first ? from : first; date <= to && date <= last; date = addDays(date, 1)) {
    const dayName = weekdayToDayKey(date);
    if (!dayName) continue;
    const { timetables } = model;
    const timetable =
      timetableForDate(model, date) ?? timetables.find(({ variante }) => !variante?.trim()) ?? timetables[0];
    const weekNumber = moduleWeekNumber(model, date);
    for (const line of timetable?.jours[dayName] ?? []) {
      if (isSection(line)) continue;
      const { debut: startTime, fin: endTime, activite: subjectLabel } = line;
      const discipline = slotDiscipline(subjectLabel, timetable!.niveau);
      if (!discipline) continue;
      const slot = { date, startTime, endTime, discipline, subjectLabel, weekNumber };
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

/** Of several timetables, the one whose weeks hold the day: « Semaines 9 - 32 ». */
export const timetableForDate = (model: TimetableContext, date: Day): Timetable | undefined =>
  timetableOfWeek(model.timetables, moduleWeekNumber(model, date));

/** Nothing for a lesson that is not for remediation. */
function slotDiscipline(subjectLabel: string, level: string): Discipline | 'partage' | undefined {
  const { subjects, sheet } = readLesson(subjectLabel, level);
  if (sheet !== 'remediation') return undefined;
  const [subject] = subjects;
  if (subjects.length === 1 && subject!.discipline === 'Mathematiques') return 'mathematiques';
  if (isPreparatoryLevel(level)) return 'lecture_ecriture';
  return subjects.length === 1 ? 'lecture' : 'partage';
}
