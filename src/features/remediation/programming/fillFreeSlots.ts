import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { addDays, mondayOf } from '../../../core/days';
import { holidayOn, type SchoolYearCalendar } from '../../calendar';
import { editRecords, isCpSupport, type ModuleContext } from '../module/moduleContext';
import { loadOrganisation } from '../records/classConfiguration';
import { ofDiscipline } from '../records/history';
import { createSession, listSessions, type NewSession } from '../records/sessions';
import { remediationSlots, slotKey, type RemediationSlot, type TimetableContext } from '../weeks/slots';
import { nextLibrarySession, takenPlaces } from './library';

interface Filling {
  readonly discipline: string;
  readonly slots: TimetableContext;
  /** The first day that is programmed. */
  readonly start: Day;
  readonly today: Day;
}

/**
 * Gives the free slots of this week and the next the sessions of the guide that come next, so that the teacher finds the
 * weeks ready. Answers how many were programmed. In CP the teacher chooses each sheet.
 */
export async function fillFreeSlots(context: ModuleContext, filling: Filling): Promise<number> {
  if (isCpSupport(context) || (await missingSessions(context, filling)).length === 0) return 0;
  return editRecords(context, async (editing) => {
    const missing = await missingSessions(editing, filling);
    for (const session of missing) await createSession(editing, session);
    return missing.length;
  });
}

async function missingSessions(context: ModuleContext, filling: Filling): Promise<readonly NewSession[]> {
  const { discipline, slots, start, today } = filling;
  const [levelGroup, sessions] = await Promise.all([loadOrganisation(context, discipline), listSessions(context)]);
  const used = new Set(sessions.map(({ donnees }) => donnees.cle_creneau));
  const free = remediationSlots(slots, start > today ? start : today, addDays(mondayOf(today), 13))
    .filter(
      (slot) => slot.discipline === discipline && !used.has(slotKey(slot)) && hasClasses(slots.calendar, slot.date),
    )
    .toSorted((one, other) => compareTexts(one.date + one.startTime, other.date + other.startTime));
  const taken = takenPlaces(ofDiscipline(sessions, discipline), levelGroup);
  return free.flatMap((slot) => {
    const source = nextLibrarySession(context, discipline, levelGroup, taken);
    if (!source) return [];
    taken.add(source.ordre);
    return [sessionInSlot(slot, discipline, { ...source, automatique: true })];
  });
}

/** Of a year that the calendar does not reach, nothing is known: its days count. */
const hasClasses = (calendar: SchoolYearCalendar | undefined, day: Day): boolean =>
  !calendar || (day >= calendar.rentree && !holidayOn(calendar, day));

export const sessionInSlot = (slot: RemediationSlot, discipline: string, source: NewSession['source']): NewSession => ({
  ...{ discipline, source, slotKey: slotKey(slot), date: slot.date, start: slot.startTime, end: slot.endTime },
  ...{ sharedFriday: slot.discipline === 'partage', schoolWeek: slot.weekNumber },
});
