import { dayOf } from '../core/clock';
import type { Platform } from '../platform/platform';

type Phone = Pick<Platform, 'clock' | 'preferences'>;

/** The newest start of today, then that of another day. */
const key = 'derniers_demarrages';

/** To be called at each start of the application. */
export async function noteStart({ clock, preferences }: Phone): Promise<void> {
  const [last] = preferences.getList(key) ?? [];
  if (last && dayOf(new Date(last)) === clock.today()) return;
  await preferences.setList(key, [clock.now().toISOString(), ...(last ? [last] : [])]);
}

/**
 * What is deleted for its age must be past its time at this moment, not only now: the date of a cheap phone may stand
 * months ahead for a day, and what was deleted then does not come back. Two starts on different days agree here.
 */
export function surelyPast({ clock, preferences }: Phone): Date {
  const starts = (preferences.getList(key) ?? []).map((start) => new Date(start));
  const before = starts.find((start) => dayOf(start) !== clock.today()) ?? new Date(0);
  return before < clock.now() ? before : clock.now();
}

/** Whether the date lies before that of an earlier start: it was lost or put back, and what seems to come may be over. */
export function isPutBack({ clock, preferences }: Phone): boolean {
  const starts = (preferences.getList(key) ?? []).map((start) => dayOf(new Date(start)));
  return starts.some((day) => day > clock.today());
}
