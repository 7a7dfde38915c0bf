import type { JsonMap } from '../json';
import type { StoredRecord } from './recordReader';

/** A change of a record that the backend has not settled yet. */
export interface RecordOperation {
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
export const recordPayload = (record: StoredRecord): JsonMap => ({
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
