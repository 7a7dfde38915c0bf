import type { App } from '../../../app';
import { withTimeLimit } from '../../../core/timeLimit';
import { hasReceivedMarks } from '../../../data/client/schoolData';
import { hasPendingOperationFor } from '../../../data/mainStore/queue';
import { refreshedFromServer, type ClassYear } from '../../marks';

/** For a document that the phone makes from its own marks: a silent network keeps nobody from it. */
const patience = 3;

/** Marks that came so shortly before are those of now: documents are often made one after the other. */
const recent = 60_000;

/**
 * Before a document tells of a class: sends what was entered here, and asks for its marks and pupils, which another phone
 * may have changed. It goes on while the teacher answers questions; what it gives is waited for before the document is
 * made, and answers how old its marks may be by then; nothing where they have come since. A silent network holds nobody up
 * for what the phone can do without: the document itself says from when older ones are.
 */
export function bringUpToDate(app: App, place: ClassYear): () => Promise<number | undefined> {
  const { clock } = app.platform;
  const wantedAt = clock.now().getTime();
  const begun = sendAndLoad(app, place).catch(() => false); // the document is made all the same, or says what it lacks
  return async () => {
    const haveCome = (await hasReceivedMarks(app.api, place.classId, place.schoolYear))
      ? await withTimeLimit(clock, patience, () => begun).catch(() => false)
      : await begun;
    return haveCome ? undefined : clock.now().getTime() - wantedAt + recent;
  };
}

/** Whether the marks and pupils of now were received. */
async function sendAndLoad(app: App, place: ClassYear): Promise<boolean> {
  const store = await app.api.getMainStore();
  if (!store || !(await app.api.around.probe.isBackendReachable())) return false;
  if (await hasPendingOperationFor(store.db, place)) await app.sync.hasNoUnsyncedChanges(patience);
  if (await hasReceivedMarks(app.api, place.classId, place.schoolYear, recent)) return false;
  return refreshedFromServer(app, place, { recent: true });
}
