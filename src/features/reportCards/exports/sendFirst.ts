import type { App } from '../../../app';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import type { ClassYear } from '../../marks';

/**
 * Tries to send what was entered for the class before a document tells of it. It goes on while the teacher answers other
 * questions, and never stops the document: what could not be sent is said in it.
 */
export async function sendFirst(app: App, place: ClassYear): Promise<void> {
  try {
    const store = await app.api.getMainStore();
    if (!store || !(await hasPendingOperationFor(store.db, place))) return;
    if (await app.api.around.probe.isReachable()) await app.sync.hasNoUnsyncedChanges();
  } catch {
    // the document is made all the same
  }
}
