import type { App } from '../../app';
import type { MainStore } from '../../data/mainStore/mainStore';
import type { BlockedOperation } from '../../data/mainStore/queue';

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
