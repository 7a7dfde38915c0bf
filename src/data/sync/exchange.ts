import type { RequestClient } from '../../api/requestClient';
import { mapsIn, readJsonMap } from '../json';
import type { MainStore } from '../mainStore/mainStore';
import type { Operation } from '../mainStore/queue';
import { refuseOperation, type SyncResult } from '../mainStore/syncResults';

/** What goes out in one exchange. */
export interface Batch {
  readonly operations: readonly WireOperation[];
  /** Applied operations whose results the phone has recorded: the backend may forget them. */
  readonly acknowledged: readonly string[];
}
interface WireOperation {
  readonly op_id: string;
  readonly type: string;
  readonly donnees: object;
  readonly apres_op?: string;
  readonly version_attendue?: number;
}

const ACKNOWLEDGEMENTS = 500;

/** The next operations in their order, never past one that waits for the teacher. */
export async function selectPendingBatch(store: MainStore, size: number): Promise<Batch> {
  const [rows = [], acknowledged = []] = await store.db.read([
    [
      `SELECT * FROM operations WHERE etat = 'en_attente'
       AND ordre < COALESCE((SELECT MIN(ordre) FROM operations WHERE etat IN ('conflit', 'refusee')), 9e18)
       ORDER BY ordre LIMIT ?`,
      [size],
    ],
    [`SELECT op_id FROM acquittements ORDER BY le LIMIT ${ACKNOWLEDGEMENTS}`],
  ]);
  const operations: WireOperation[] = [];
  for (const operation of rows as unknown as Operation[]) {
    const wire = operationToWire(operation);
    if (!wire) {
      // it can never be sent
      await setAside(
        store,
        operation,
        'Cette modification est devenue illisible sur ce téléphone : elle ne peut pas être envoyée.',
      );
      break;
    }
    operations.push(wire);
  }
  return { operations, acknowledged: acknowledged.map(({ op_id }) => String(op_id)) };
}

function operationToWire({ op_id, type, donnees, apres_op, version_attendue }: Operation): WireOperation | undefined {
  const payload = readJsonMap(donnees);
  if (!payload) return undefined;
  return {
    op_id,
    type,
    donnees: payload,
    ...(apres_op !== null && { apres_op }),
    ...(apres_op === null && version_attendue !== null && { version_attendue }),
  };
}

/** An operation that does not pass is shown to the teacher: else it would hold the queue for ever, and nobody know why. */
export const setAside = (store: MainStore, { op_id }: Pick<Operation, 'op_id'>, message: string): Promise<void> =>
  store.db.batch([refuseOperation(op_id, message, store.now())]);

/** Sends a batch and gives the results. */
export async function exchange(requests: RequestClient, store: MainStore, batch: Batch): Promise<SyncResult[]> {
  const { operations, acknowledged } = batch;
  await store.db.execute(
    `UPDATE operations SET tentatives = tentatives + 1, maj_le = ?
     WHERE op_id IN (SELECT value FROM json_each(?))`,
    [store.now(), JSON.stringify(operations.map(({ op_id }) => op_id))],
  );
  const body = { device_id: store.identity, operations, acquitter: acknowledged };
  const { resultats } = await requests.ask('POST', '/sync/operations', body, { refused: 'Synchronisation refusee' });
  return mapsIn(resultats);
}

export async function forgetAcknowledged(store: MainStore, ids: readonly string[]): Promise<void> {
  await store.db.execute('DELETE FROM acquittements WHERE op_id IN (SELECT value FROM json_each(?))', [
    JSON.stringify(ids),
  ]);
}
