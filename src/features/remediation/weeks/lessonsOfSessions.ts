import type { SessionRecord } from '../records/sessions';
import { slotKey, type RemediationSlot } from './slots';

/**
 * The lesson in which each session stands: its own, or the one that took its place that day when the timetable was
 * changed. Nothing for a session whose lesson is gone.
 */
export function lessonsOfSessions(
  lessons: readonly RemediationSlot[],
  sessions: readonly SessionRecord[],
): ReadonlyMap<SessionRecord, RemediationSlot> {
  const byKey = new Map(lessons.map((lesson) => [slotKey(lesson), lesson]));
  const found = new Map<SessionRecord, RemediationSlot>();
  for (const session of sessions) {
    const lesson = byKey.get(session.donnees.cle_creneau ?? '');
    if (lesson) found.set(session, lesson);
  }
  const taken = new Set(found.values());
  for (const session of sessions) {
    if (found.has(session)) continue;
    const { date, discipline, vendredi_partage } = session.donnees;
    const kind = vendredi_partage ? 'partage' : discipline;
    const lesson = lessons.find((each) => each.date === date && each.discipline === kind && !taken.has(each));
    if (!lesson) continue;
    found.set(session, lesson);
    taken.add(lesson);
  }
  return found;
}
