import type { ModuleRecord, ModuleRow } from '../data/model';
import { recordKey } from '../data/records';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';
import { ownClass } from '../routes/classes';
import { ownPupil } from '../routes/pupils';
import { appliedKey, versionAfter } from './apply';
import { recordTypes, type Module } from './modules';
import { followRecord, requireOwnSheet } from './sheetRecords';

export interface RecordOperation {
  readonly op_id: string;
  /** A phone that keeps its version of a refused record sends a change of what the backend never had. */
  readonly type: 'creer' | 'modifier';
  readonly enregistrement: ModuleRecord;
  readonly apres_op?: string | undefined;
  readonly version_attendue?: number | undefined;
}

/** A record as phones receive it. */
export const sentRecord = ({ record, version, auteur }: ModuleRow) => ({
  ...{ student_id: null, remplace_id: null, ressource_version: null },
  ...record,
  version,
  auteur,
});

export function applyRecord(work: Work, module: Module, operation: RecordOperation) {
  const { op_id, enregistrement: record } = operation;
  const key = appliedKey(work, op_id);
  const before = work.data.appliedOperations.get(key);
  if (before) return { op_id, statut: 'DEJA_APPLIQUEE', version: before.version };
  if (!Object.hasOwn(recordTypes(module), record.type))
    return { op_id, statut: 'INCOMPATIBLE', message: 'Le serveur ne connaît pas encore ce type de fiche.' };
  const current = work.data.moduleRecords.get(recordKey(module, record));
  let serveur;
  try {
    if (current) {
      ownClass(work, current.record.classroom_id); // its content is told below, also by a refusal
      serveur = { enregistrement: sentRecord(current), version: current.version };
    }
    requirePlace(work, module, record, current);
    const expected = operation.apres_op ? versionAfter(work, operation.apres_op) : operation.version_attendue;
    if (current ? current.version !== expected : expected)
      return { op_id, statut: 'CONFLIT', message: 'Cette fiche a été modifiée sur un autre appareil.', serveur };
  } catch (error) {
    if (error instanceof Refusal) return { op_id, statut: 'REFUSEE', message: error.message, serveur };
    throw error;
  }
  const version = (current?.version ?? 0) + 1;
  const auteur = current?.auteur ?? work.device;
  work.data.moduleRecords.set(recordKey(module, record), { module, version, auteur, record });
  followRecord(work, module, record);
  work.data.appliedOperations.set(key, { version, valeur: null });
  return { op_id, statut: 'APPLIQUEE', version };
}

function requirePlace(work: Work, module: Module, record: ModuleRecord, current: ModuleRow | undefined): void {
  ownClass(work, record.classroom_id, record.school_id);
  requireOwnSheet(work, module, record.id);
  if (record.student_id) ownPupil(work, { class: record.classroom_id, pupil: record.student_id });
  else if (recordTypes(module)[record.type]!.ofPupil) throw new Refusal('eleve obligatoire');
  const replaced =
    record.remplace_id && work.data.moduleRecords.get(recordKey(module, { ...record, id: record.remplace_id }));
  for (const other of [replaced, current])
    if (other && (['type', 'classroom_id', 'student_id'] as const).some((name) => other.record[name] !== record[name]))
      throw new Refusal('une correction doit porter sur le meme type, la meme classe et le meme eleve');
}
