import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, loadOrganisation, programmingDates } from '../records/classConfiguration';
import { listSessions, type SessionRecord } from '../records/sessions';
import { loadTimetableContext } from '../weeks/loadTimetableContext';
import type { TimetableContext } from '../weeks/slots';
import { fillFreeSlots } from './fillFreeSlots';
import { followTimetable } from './followTimetable';

export interface ProgrammingContext {
  /** The first day that is programmed; nothing until the teacher has chosen it. */
  readonly start: Day | undefined;
  readonly slots: TimetableContext;
  /** Of all disciplines: they share slots. */
  readonly sessions: readonly SessionRecord[];
  readonly levelGroup: string | undefined;
}

/** Reads what a class has in its slots; `filled` remembers the dates for which its weeks were already filled. */
export async function loadWeeklyProgramming(
  app: App,
  context: ModuleContext,
  discipline: string,
  filled: { current: string | undefined },
): Promise<ProgrammingContext> {
  const { start, schoolReturn } = programmingDates(await loadClassConfig(context));
  const slots = await loadTimetableContext(app, context);
  const dates = `${start}|${schoolReturn}`;
  if (start && filled.current !== dates) {
    filled.current = dates;
    const today = app.platform.clock.today();
    await followTimetable(context, slots, today);
    await fillFreeSlots(context, { discipline, slots, start, today });
  }
  const [sessions, levelGroup] = await Promise.all([listSessions(context), loadOrganisation(context, discipline)]);
  return { start, slots, sessions, levelGroup };
}
