import type { App } from '../../../app';
import { openClassModule } from '../module/openModule';
import { openSessionSheet } from './openSessionSheet';

/** Shows the sheet of a session from outside the module; ends when it is closed. */
export const openPlannedSession = async (app: App, classId: string, sessionId: string): Promise<void> =>
  openSessionSheet(app, await openClassModule(app, classId), sessionId);
