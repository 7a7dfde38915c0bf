import { readJsonMap, type JsonMap } from '../json';
import type { QueuedOperation } from './operations';
import type { RecordStore } from './recordStore';
import { setAside } from './results';

/** What goes out in one request. */
export interface Batch {
  readonly operations: readonly (JsonMap & { readonly op_id: string })[];
  /** Applied operations: the backend may forget them. */
  readonly acknowledged: readonly { readonly op_id: string; readonly classroom_id: string | null }[];
}

/** The classes and pupils that the backend does not know yet. Where that cannot be told, everything waits. */
type UnknownPlaces = () => Promise<{ classes: readonly string[]; pupils: readonly string[] } | undefined>;

/**
 * The first operation of each record, in their order. They are marked as on their way in the transaction that chooses
 * them: an edit made from now on becomes an operation of its own.
 */
export function selectSendableOperations(
  store: RecordStore,
  types: readonly string[],
  unknownPlaces: UnknownPlaces,
  size: number,
): Promise<Batch> {
  return store.db.transaction(async (tx) => {
    const acknowledged = await tx.query<Batch['acknowledged'][number]>('SELECT op_id, classroom_id FROM acquittements');
    // asked for here: of whatever is queued already, the class and the pupil were queued before
    const unknown = await unknownPlaces();
    if (!unknown) return { operations: [], acknowledged };
    const rows = await tx.query<QueuedOperation>(
      `SELECT operations.* FROM operations JOIN enregistrements AS record ON record.id = enregistrement_id
       WHERE etat = 'en_attente' AND ordre IN (SELECT MIN(ordre) FROM operations GROUP BY enregistrement_id)
       AND record.type IN (SELECT value FROM json_each(?))
       AND record.classroom_id NOT IN (SELECT value FROM json_each(?))
       AND COALESCE(record.student_id, '') NOT IN (SELECT value FROM json_each(?))
       ORDER BY ordre LIMIT ?`,
      [JSON.stringify(types), JSON.stringify(unknown.classes), JSON.stringify(unknown.pupils), size],
    );
    const operations = rows.map(operationToWire);
    const readable = operations.filter((operation) => operation !== undefined);
    const damaged = rows.filter((_, index) => !operations[index]);
    await tx.batch([
      [
        `UPDATE operations SET tentatives = tentatives + 1, maj_le = ?
         WHERE op_id IN (SELECT value FROM json_each(?))`,
        [store.nowStamp(), JSON.stringify(readable.map(({ op_id }) => op_id))],
      ],
      ...damaged.map(({ op_id }) => setAside(op_id, 'refusee', { message: damagedText }, store.nowStamp())),
    ]);
    return { operations: readable, acknowledged };
  });
}

const damagedText =
  "Cette saisie est devenue illisible sur ce téléphone. Ouvrez-la et enregistrez-la de nouveau pour l'envoyer.";

function operationToWire({ op_id, type, donnees, apres_op, version_attendue }: QueuedOperation) {
  const enregistrement = readJsonMap(donnees);
  if (!enregistrement) return undefined;
  return {
    op_id,
    type,
    enregistrement,
    ...(apres_op !== null && { apres_op }),
    ...(apres_op === null && version_attendue !== null && { version_attendue }),
  };
}
