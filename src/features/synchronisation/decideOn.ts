import type { App } from '../../app';
import { restorePupil } from '../../data/client/pupilEdits';
import { restoreClass, restoreSchool } from '../../data/client/schoolEdits';
import { readJsonMap, textOf } from '../../data/json';
import { keepLocalVersion } from '../../data/mainStore/decisions';
import type { MainStore } from '../../data/mainStore/mainStore';
import { recordOf } from '../../data/mainStore/operationRecord';
import type { BlockedOperation } from '../../data/mainStore/queue';
import { wasDeletedElsewhere } from './conflictComparisonRows';

export type Decision = (store: MainStore, id: string) => Promise<void>;

/** Does with these changes what the teacher decided, and has every open screen show it. */
export async function decideOn(
  { api, sync }: App,
  changes: readonly BlockedOperation[],
  decision: Decision,
): Promise<void> {
  const store = (await api.getMainStore(true))!;
  try {
    for (const { op_id } of changes) await decision(store, op_id);
  } finally {
    sync.decisions.value++;
  }
}

/** The phone's version stays. What the other phone has put away comes back as out of the trash: a change alone may leave it there. */
export const keepHere = (app: App, changes: readonly BlockedOperation[]): Promise<void> =>
  decideOn(app, changes, async (store, id) => {
    const change = changes.find(({ op_id }) => op_id === id)!;
    if (wasDeletedElsewhere(change)) await restore(app, change);
    await keepLocalVersion(store, id);
  });

async function restore({ api }: App, change: BlockedOperation): Promise<void> {
  const { school_id, classroom_id, student_id } = { ...readJsonMap(change.donnees), ...recordOf(change).identity };
  const place = { schoolId: textOf(school_id) ?? '', classId: textOf(classroom_id) ?? '' };
  if (student_id) await restorePupil(api, place, textOf(student_id)!);
  else if (place.classId) await restoreClass(api, place);
  else await restoreSchool(api, place.schoolId);
}
