import type { JsonMap } from '../json';
import type { Statement } from '../sql';
import type { StoredRecord } from './recordReader';
import type { RecordStore } from './recordStore';

/** A change of a record that the backend has not settled yet. */
export interface QueuedOperation {
  /** The order of sending. */
  readonly ordre: number;
  readonly op_id: string;
  readonly enregistrement_id: string;
  readonly type: 'creer' | 'modifier';
  /** The whole record, as it is sent. */
  readonly donnees: string;
  readonly version_attendue: number | null;
  readonly apres_op: string | null;
  readonly etat: 'en_attente' | 'conflit' | 'refusee';
  readonly message: string | null;
  /** The backend's copy that came with a conflict or refusal. */
  readonly reponse: string | null;
  readonly tentatives: number;
}

/** A record as the backend receives it. */
const recordPayload = (record: StoredRecord): JsonMap => ({
  id: record.id,
  type: record.type,
  school_id: record.school_id,
  classroom_id: record.classroom_id,
  ...(record.student_id !== null && { student_id: record.student_id }),
  ...(record.remplace_id !== null && { remplace_id: record.remplace_id }),
  ...(record.ressource_version !== null && { ressource_version: record.ressource_version }),
  supprime: record.supprime,
  cree_le: record.cree_le,
  donnees: record.donnees,
});

/**
 * Queues a change of a record, behind what is queued for it already. An operation carries the whole record, so one that
 * never left, or that was refused, takes the new content instead.
 */
export function queueChange(
  { nowStamp, newId }: Pick<RecordStore, 'nowStamp' | 'newId'>,
  type: QueuedOperation['type'],
  record: StoredRecord,
  queued: readonly QueuedOperation[],
): Statement[] {
  const payload = JSON.stringify(recordPayload(record));
  const [first, last] = [queued[0], queued.at(-1)];
  const time = nowStamp();
  if (first?.etat === 'refusee')
    return [
      // under a new identifier: the refused one may still be on its way a second time
      [
        `UPDATE operations SET op_id = ?, donnees = ?, etat = 'en_attente', message = NULL, reponse = NULL,
         tentatives = 0, maj_le = ? WHERE ordre = ?`,
        [newId('OP'), payload, time, first.ordre],
      ],
      ['DELETE FROM operations WHERE enregistrement_id = ? AND ordre > ?', [record.id, first.ordre]],
    ];
  if (last?.etat === 'en_attente' && last.tentatives === 0)
    return [['UPDATE operations SET donnees = ?, maj_le = ? WHERE ordre = ?', [payload, time, last.ordre]]];
  const expected = type === 'modifier' && !last ? (record.version_serveur ?? 0) : null;
  return [
    [
      `INSERT INTO operations (op_id, enregistrement_id, type, donnees, version_attendue, apres_op, cree_le, maj_le)
       VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
      [newId('OP'), record.id, type, payload, expected, last?.op_id ?? null, time, time],
    ],
  ];
}
