import type { App } from '../../../app';
import { withTimeLimit } from '../../../core/timeLimit';
import { hasReceivedMarks } from '../../../data/client/schoolData';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import { refreshedFromServer, type ClassYear } from '../../marks';

/** For a document that the phone makes from its own marks: a silent network keeps nobody from it. */
const patience = 3;

/**
 * Before a document tells of a class: sends what was entered here, and loads the marks where this phone never had them.
 * It goes on while the teacher answers questions; what it gives is waited for before the document is made. A silent
 * network holds nobody up for what the phone can do without: the document itself says that marks are unsent.
 */
export function bringUpToDate(app: App, place: ClassYear): () => Promise<void> {
  const begun = sendAndLoad(app, place);
  return async () => {
    if (await hasReceivedMarks(app.api, place.classId, place.schoolYear))
      await withTimeLimit(app.platform.clock, patience, () => begun).catch(() => {});
    else await begun;
  };
}

async function sendAndLoad(app: App, place: ClassYear): Promise<void> {
  try {
    const store = await app.api.getMainStore();
    if (!store) return;
    const [isPending, loaded] = await Promise.all([
      hasPendingOperationFor(store.db, place),
      hasReceivedMarks(app.api, place.classId, place.schoolYear),
    ]);
    if (!loaded && (await app.api.around.probe.isBackendReachable())) {
      if (isPending) await app.sync.hasNoUnsyncedChanges();
      await refreshedFromServer(app, place);
    } else if (isPending) await app.sync.hasNoUnsyncedChanges(patience);
  } catch {
    // the document is made all the same, or says what it lacks
  }
}
