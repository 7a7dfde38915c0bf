import { isJsonMap, readJsonMap, type JsonMap } from '../json';
import type { SqlExecutor, Statement } from '../sql';
import type { QueuedOperation } from './operations';
import type { RecordStore } from './recordStore';
import { applyServerRecord, removeFirst, serverCopyOf, versionOf } from './results';

/** A change that waits for the teacher's decision, with what a screen shows of it. */
export interface RecordToCheck {
  readonly op_id: string;
  readonly etat: 'conflit' | 'refusee';
  readonly message: string;
  readonly type: string;
  readonly classroom_id: string;
  readonly student_id: string | null;
  /** The content of the record as this change leaves it, and as the backend holds it. */
  readonly here: JsonMap | undefined;
  readonly onServer: JsonMap | undefined;
  /** The backend has no version of the record: whoever gives the change up loses it. */
  readonly onlyHere: boolean;
  /** Where the record was withdrawn: here, by another phone, or by neither. */
  readonly withdrawn: 'ici' | 'ailleurs' | undefined;
}

export async function listProblemOperations(store: RecordStore): Promise<RecordToCheck[]> {
  const rows = await store.db.query<
    QueuedOperation &
      Pick<RecordToCheck, 'classroom_id' | 'student_id'> & { kind: string; version_serveur: number | null }
  >(
    `SELECT operations.*, record.type AS kind, record.classroom_id, record.student_id, version_serveur FROM operations
     JOIN enregistrements AS record ON record.id = enregistrement_id WHERE etat != 'en_attente' ORDER BY ordre`,
  );
  return rows.map((operation) => {
    const here = readJsonMap(operation.donnees);
    const onServer = serverCopyOf(operation)['enregistrement'];
    return {
      op_id: operation.op_id,
      etat: operation.etat === 'conflit' ? 'conflit' : 'refusee',
      message: operation.message ?? '',
      type: operation.kind,
      classroom_id: operation.classroom_id,
      student_id: operation.student_id,
      here: contentOf(here),
      onServer: contentOf(onServer),
      onlyHere: operation.version_serveur === null && onServer === undefined,
      withdrawn: isWithdrawn(here) ? 'ici' : isWithdrawn(onServer) ? 'ailleurs' : undefined,
    };
  });
}
const isWithdrawn = (record: unknown): boolean => isJsonMap(record) && record['supprime'] === true;

const contentOf = (record: unknown): JsonMap | undefined =>
  isJsonMap(record) && isJsonMap(record['donnees']) ? record['donnees'] : undefined;

/**
 * Settles the conflicts that need no decision: only one side is the teacher's work, or both can hold. Tells whether there
 * were any.
 */
export async function settleAlone(store: RecordStore): Promise<boolean> {
  const { givesWay, isWritten, join } = store.module;
  if (!givesWay && !join) return false;
  const conflicts = await store.db.query<QueuedOperation & { kind: string; latest: string; withdrawn: number }>(
    `SELECT operations.*, record.type AS kind, record.donnees AS latest, record.supprime AS withdrawn FROM operations
     JOIN enregistrements AS record ON record.id = enregistrement_id WHERE etat = 'conflit'`,
  );
  let settled = false;
  for (const { kind, latest, withdrawn, ...operation } of conflicts) {
    const copy = serverCopyOf(operation)['enregistrement'];
    const [here, there] = [readJsonMap(latest), contentOf(copy)];
    if (!here || !there) continue;
    const [isGoneHere, isGoneThere] = [withdrawn === 1, isWithdrawn(copy)];
    const joined = isGoneHere || isGoneThere ? undefined : join?.(kind, here, there);
    const staysThere = isGoneHere && !isGoneThere && isWritten?.(kind, there);
    const staysHere = isGoneThere && !isGoneHere && isWritten?.(kind, here);
    if (givesWay?.(kind, here) || staysThere) await acceptServerVersion(store, operation.op_id);
    else if (joined) {
      await store.edit((records) => records.updateRecord(operation.enregistrement_id, joined));
      // sent over the backend's, the first change would take the other phone's part away until the joined one arrives
      await store.db.batch(removeFirst(operation.op_id, versionOf(serverCopyOf(operation)['version'])));
    } else if (givesWay?.(kind, there) || staysHere) await keepLocalVersion(store, operation.op_id);
    else continue;
    settled = true;
  }
  return settled;
}

/** Gives up every change of the record that still waits, and takes the backend's copy. */
export const acceptServerVersion = (store: RecordStore, id: string): Promise<void> =>
  decide(store, id, (operation) => {
    const { enregistrement_id } = operation;
    const { enregistrement, version } = serverCopyOf(operation);
    const copy =
      isJsonMap(enregistrement) &&
      applyServerRecord(store.module, enregistrement, version, { now: store.nowStamp(), force: true });
    return [
      ['DELETE FROM operations WHERE enregistrement_id = ?', [enregistrement_id]],
      copy || [
        // what the backend never had is gone; anything else comes back with the next download
        `UPDATE enregistrements SET etat_local = 'synchronise',
         supprime = CASE WHEN version_serveur IS NULL THEN 1 ELSE supprime END WHERE id = ?`,
        [enregistrement_id],
      ],
    ];
  });

/** The change keeps its place and is sent again, over the version that the backend holds now. */
export const keepLocalVersion = (store: RecordStore, id: string): Promise<void> =>
  decide(store, id, (operation) => {
    const renewed = store.newId('OP');
    return [
      [
        `UPDATE operations SET op_id = ?, type = ?, etat = 'en_attente', message = NULL, reponse = NULL, apres_op = NULL,
         version_attendue = ?, tentatives = 0, maj_le = ? WHERE ordre = ?`,
        [
          renewed,
          store.module.insistsAs ?? operation.type,
          versionOf(serverCopyOf(operation)['version']),
          store.nowStamp(),
          operation.ordre,
        ],
      ],
      ['UPDATE operations SET apres_op = ? WHERE apres_op = ?', [renewed, id]],
    ];
  });

/** Nothing happens where the operation has been settled since. */
const decide = (
  store: RecordStore,
  id: string,
  writes: (operation: QueuedOperation) => readonly Statement[],
): Promise<void> =>
  store.db.transaction(async (tx: SqlExecutor) => {
    const [operation] = await tx.query<QueuedOperation>(
      "SELECT * FROM operations WHERE op_id = ? AND etat != 'en_attente'",
      [id],
    );
    if (operation) await tx.batch(writes(operation));
  });
