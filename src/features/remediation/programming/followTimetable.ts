import type { Day } from '../../../core/clock';
import { addDays, mondayOf } from '../../../core/days';
import { editRecords, updateRecord, type ModuleContext } from '../module/moduleContext';
import { listSessions, type SessionRecord } from '../records/sessions';
import { isUntouched } from './placedSessions';
import { remediationSlots, slotKey, type RemediationSlot, type TimetableContext } from '../weeks/slots';

/**
 * A teacher who moves or renames a lesson in the timetable keeps what is programmed in it, this week and the next: else the
 * session would be seen nowhere, while its place in the guide stays taken. Where the day has no such lesson left, what
 * was programmed by itself gives its place back.
 */
export async function followTimetable(context: ModuleContext, slots: TimetableContext, today: Day): Promise<void> {
  if ((await lostSessions(context, slots, today)).length === 0) return;
  await editRecords(context, async (editing) => {
    for (const [{ id, donnees }, slot] of await lostSessions(editing, slots, today)) {
      if (!slot) await updateRecord<'seance'>(editing, id, donnees, true);
      else
        await updateRecord<'seance'>(editing, id, {
          ...{ ...donnees, cle_creneau: slotKey(slot) },
          ...(donnees.statut === 'prevue' && { debut: slot.startTime, fin: slot.endTime }),
        });
    }
  });
}

/** The sessions to change, each with its new slot; without one it is to be withdrawn. */
async function lostSessions(
  context: ModuleContext,
  slots: TimetableContext,
  today: Day,
): Promise<readonly (readonly [SessionRecord, RemediationSlot | undefined])[]> {
  const [from, to] = [mondayOf(today), addDays(mondayOf(today), 13)];
  const lessons = remediationSlots(slots, from, to);
  const keys = new Set(lessons.map(slotKey));
  const sessions = (await listSessions(context)).filter(({ donnees: { date = '' } }) => date >= from && date <= to);
  const used = new Set(sessions.map(({ donnees }) => donnees.cle_creneau));
  return sessions.flatMap((session) => {
    const { date = '', discipline, vendredi_partage, cle_creneau = '' } = session.donnees;
    if (keys.has(cle_creneau)) return [];
    const kind = vendredi_partage ? 'partage' : discipline;
    const slot = lessons.find((each) => each.date === date && each.discipline === kind && !used.has(slotKey(each)));
    if (slot) used.add(slotKey(slot));
    return slot || (date >= today && isUntouched(session)) ? [[session, slot] as const] : [];
  });
}
