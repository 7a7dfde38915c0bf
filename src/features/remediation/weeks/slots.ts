import type { Day } from '../../../core/clock';
import { addDays, daysBetween, mondayOf } from '../../../core/days';
import { classWeekNumber, isWithinSchoolYear, type SchoolYearCalendar } from '../../calendar';
import { timetableOfWeek, weekdayToDayKey, isSection, type ClassDayKey, type Timetable } from '../../timetable';
import type { Discipline, RemediationPath } from '../module/paths';

/** What tells when a class has remediation. */
export interface TimetableContext {
  readonly path: RemediationPath;
  /** One for the whole year, or one for each part of it. */
  readonly timetables: readonly Timetable[];
  readonly calendar: SchoolYearCalendar | undefined;
  /** The day from which the weeks of the module are counted. */
  readonly schoolReturn: Day | undefined;
}
/** A lesson of the timetable that is for remediation; what both disciplines share is `partage`. */
export interface RemediationSlot {
  readonly date: Day;
  readonly dayName: ClassDayKey;
  /** As the timetable writes them. */
  readonly startTime: string;
  readonly endTime: string;
  readonly discipline: Discipline | 'partage';
  readonly subjectLabel: string;
  readonly weekNumber: number | undefined;
}

/** Names the slot in the sessions: a lesson that is renamed or moved is another slot. */
export const slotKey = ({ date, startTime, subjectLabel }: RemediationSlot): string =>
  `${date}|${startTime}|${subjectLabel}`;

/** The slots from one day to another, both included. */
export function remediationSlots(model: TimetableContext, from: Day, to: Day): readonly RemediationSlot[] {
  const slots: RemediationSlot[] = [];
  for (let date = from; date <= to; date = addDays(date, 1)) {
    const dayName = weekdayToDayKey(date);
    if (!dayName) continue;
    const { timetables } = model;
    const timetable =
      timetableForDate(model, date) ?? timetables.find(({ variante }) => !variante?.trim()) ?? timetables[0];
    const weekNumber = moduleWeekNumber(model, date);
    for (const line of timetable?.jours[dayName] ?? []) {
      if (isSection(line)) continue;
      const { debut: startTime, fin: endTime, activite: subjectLabel } = line;
      const discipline = slotDiscipline(model.path, subjectLabel);
      if (discipline) slots.push({ date, dayName, startTime, endTime, discipline, subjectLabel, weekNumber });
    }
  }
  return slots;
}

/** The week of the school calendar since the return; without a calendar for that day, weeks are simply counted. */
export function moduleWeekNumber({ calendar, schoolReturn }: TimetableContext, date: Day): number | undefined {
  if (calendar && isWithinSchoolYear(calendar, date)) return classWeekNumber(calendar, date, schoolReturn);
  if (!schoolReturn) return undefined;
  const days = daysBetween(mondayOf(schoolReturn), date);
  return days < 0 ? undefined : Math.floor(days / 7) + 1;
}

/** Of several timetables, the one whose weeks hold the day: « Semaines 9 - 32 ». */
export const timetableForDate = (model: TimetableContext, date: Day): Timetable | undefined =>
  timetableOfWeek(model.timetables, moduleWeekNumber(model, date));

const disciplineOfLabel: Readonly<Record<RemediationPath, readonly (readonly [RegExp, Discipline | 'partage'])[]>> = {
  remediation_ce_cm: [
    [/^Lecture \(Remédiation\)$/, 'lecture'],
    [/^Mathématiques \(Remédiation\)$/, 'mathematiques'],
    [/^Remédiation \(Lecture\/Mathématiques\)$/, 'partage'],
  ],
  soutien_cp: [
    [/^(Lecture|Pré-lecture) \(Activités de soutien\)$/, 'lecture_ecriture'],
    [/^Mathématiques \((Renforcement|Récupération séance ?\d)\)$/, 'mathematiques'],
  ],
};
const slotDiscipline = (path: RemediationPath, subjectLabel: string): Discipline | 'partage' | undefined =>
  disciplineOfLabel[path].find(([label]) => label.test(subjectLabel.trim()))?.[1];
