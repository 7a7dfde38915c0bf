import type { App } from '../../../app';
import { openClassModule } from '../module/openModule';
import { placeSessions } from '../programming/placeSessions';
import { openSlotSheet } from './openSlotSheet';

/** Shows the sheet of a session from outside the module, as it is planned now; ends when it is closed. */
export async function openPlannedSession(app: App, classId: string, sessionId: string): Promise<void> {
  const context = await openClassModule(app, classId);
  await placeSessions(app, context);
  await openSlotSheet(app, context, sessionId);
}
