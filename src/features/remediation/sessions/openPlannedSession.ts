import type { App } from '../../../app';
import { openClassModule } from '../module/openModule';
import { openSlotSheet } from './openSlotSheet';

/** Shows the sheet of a session from outside the module; ends when it is closed. */
export const openPlannedSession = async (app: App, classId: string, sessionId: string): Promise<void> =>
  openSlotSheet(app, await openClassModule(app, classId), sessionId);
