import type { App } from '../../../app';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import { refreshedFromServer, type ClassYear } from '../../marks';

/**
 * Before a document tells of a class: sends what was entered here, and loads the marks where this phone never had them.
 * It goes on while the teacher answers questions, and never stops the document: what could not be sent is said in it.
 */
export async function bringUpToDate(app: App, place: ClassYear): Promise<void> {
  try {
    const store = await app.api.getMainStore();
    if (!store) return;
    const [isPending, loaded] = await Promise.all([
      hasPendingOperationFor(store.db, place),
      store.lastSyncOf(`notes:${place.classId}|${place.schoolYear}`),
    ]);
    if ((!isPending && loaded) || !(await app.api.around.probe.isBackendReachable())) return;
    if (isPending) await app.sync.hasNoUnsyncedChanges();
    if (!loaded) await refreshedFromServer(app, place);
  } catch {
    // the document is made all the same, or says what it lacks
  }
}
