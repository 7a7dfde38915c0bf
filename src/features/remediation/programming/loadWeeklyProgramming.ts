import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, loadOrganisation, programmingDates } from '../records/classConfiguration';
import { listSessions, type SessionRecord } from '../records/sessions';
import { loadTimetableContext } from '../weeks/loadTimetableContext';
import type { TimetableContext } from '../weeks/slots';
import { placeSessions } from './placeSessions';

export interface ProgrammingContext {
  /** The first day that is programmed; nothing until the teacher has chosen it. */
  readonly start: Day | undefined;
  readonly slots: TimetableContext;
  /** Of all disciplines: they share slots. */
  readonly sessions: readonly SessionRecord[];
  readonly levelGroup: string | undefined;
}

/**
 * Reads what a class has in its slots, once everything stands where it belongs now. `isWriting`: in one of its plans or
 * sheets; no session moves under the teacher's hands.
 */
export async function loadWeeklyProgramming(
  app: App,
  context: ModuleContext,
  discipline: string,
  isWriting = false,
): Promise<ProgrammingContext> {
  if (!isWriting) await placeSessions(app, context, { fills: discipline });
  const [slots, config, sessions, levelGroup] = await Promise.all([
    loadTimetableContext(app, context),
    loadClassConfig(context),
    listSessions(context),
    loadOrganisation(context, discipline),
  ]);
  return { start: programmingDates(config).start, slots, sessions, levelGroup };
}
