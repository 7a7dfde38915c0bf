/*
 * Merges the sessions recorded for a week with the lessons of its timetable into one list, ordered
 * by start. Sessions are first matched to lessons; a matched lesson then drops out, so its hour is
 * listed once, through its session. The remaining lessons count as free, from the programming
 * start on.
 */
import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { addDays } from '../../../core/days';
import type { Discipline } from '../module/paths';
import type { SessionRecord } from '../records/sessions';
import { lessonsOfSessions } from '../weeks/lessonsOfSessions';
import { remediationSlots, startOfSlot, type RemediationSlot } from '../weeks/slots';
import type { ProgrammingContext } from './loadWeeklyProgramming';

export interface ShownSlot {
  readonly slot: RemediationSlot;
  /** None in a free slot. */
  readonly session: SessionRecord | undefined;
  readonly isInTimetable: boolean;
}

/**
 * The slots of a week: each session at the hours that it was planned for or held at, whatever the timetable says now, and
 * the lessons that are free.
 */
export function shownSlots({ start = '', slots, sessions }: ProgrammingContext, monday: Day): readonly ShownSlot[] {
  const sunday = addDays(monday, 6);
  const lessons = remediationSlots(slots, monday, sunday);
  // Both ends count. A session without a date reads as '', sorts before Monday and is left out.
  const own = sessions.filter(({ donnees: { date = '' } }) => date >= monday && date <= sunday);
  const lessonOf = lessonsOfSessions(lessons, own);
  const taken = new Set(lessonOf.values());
  return [
    ...own.map((session) => ({ slot: slotOf(session), session, isInTimetable: lessonOf.has(session) })),
    ...lessons
      .filter((lesson) => !taken.has(lesson) && lesson.date >= start)
      .map((slot) => ({ slot, session: undefined, isInTimetable: true })),
  ].toSorted((one, other) => compareTexts(startOfSlot(one.slot), startOfSlot(other.slot)));
}

const slotOf = ({ donnees }: SessionRecord): RemediationSlot => {
  // The label is what follows the second bar of the key: '2026-10-06|08H00|Lecture' gives
  // 'Lecture'. Joining again keeps a label that has bars of its own.
  const { date = '', debut = '', fin = '', discipline, cle_creneau = '', vendredi_partage } = donnees;
  return {
    ...{ date, startTime: debut, endTime: fin, subjectLabel: cle_creneau.split('|').slice(2).join('|') },
    discipline: vendredi_partage ? 'partage' : (discipline as Discipline),
    weekNumber: donnees.semaine_scolaire ?? undefined,
  };
};
