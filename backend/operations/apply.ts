import { valueAt } from '../../src/core/valueAt';
import { Refusal } from '../http/refusal';
import type { Work } from '../http/route';
import { kinds } from './kinds';

export interface Operation {
  readonly op_id: string;
  readonly type: string;
  readonly donnees: Readonly<Record<string, unknown>>;
  /** The operation on the same row that must have been applied before. */
  readonly apres_op?: string | undefined;
  readonly version_attendue?: number | undefined;
}
interface Result {
  readonly statut: 'APPLIQUEE' | 'DEJA_APPLIQUEE' | 'CONFLIT' | 'REFUSEE' | 'EN_ATTENTE';
  readonly version?: number;
  readonly valeur?: object | null;
  readonly message?: string;
}

/** In milliseconds, for nobody else is answered meanwhile: a class that changes its year takes all its marks along. */
const longest = 500;

/**
 * Applies a batch in its order, each operation once, however often the phone sends it. What is left once it has taken too
 * long waits: phones send it again at once.
 */
export function applyOperations(work: Work, operations: readonly Operation[]) {
  const end = work.now().getTime() + longest;
  // Of this batch: operations that were not applied, and records that were therefore never made.
  const missing = new Set<unknown>();
  return operations.map((operation) => {
    const { apres_op, donnees } = operation;
    const waits =
      missing.has(apres_op) || Object.values(donnees).some((value) => missing.has(value)) || work.now().getTime() > end;
    const result: Result = waits ? { statut: 'EN_ATTENTE' } : applyOnce(work, operation, operations);
    if (!result.statut.endsWith('APPLIQUEE')) {
      missing.add(operation.op_id);
      if (operation.type.startsWith('creer_'))
        missing.add(donnees['student_id'] ?? donnees['classroom_id'] ?? donnees['school_id']);
    }
    return { op_id: operation.op_id, ...result };
  });
}

/** Each device confirms its own operations. */
export const appliedKey = (work: Work, operation: string): string => `${work.device}|${operation}`;

function applyOnce(work: Work, operation: Operation, batch: readonly Operation[]): Result {
  const key = appliedKey(work, operation.op_id);
  const before = work.data.appliedOperations.get(key);
  if (before) return { statut: 'DEJA_APPLIQUEE', ...before };
  try {
    return work.data.transaction(() => {
      const result = apply(work, operation, batch);
      if (result.statut === 'APPLIQUEE')
        work.data.appliedOperations.set(key, { version: result.version!, valeur: result.valeur! });
      return result;
    });
  } catch (error) {
    if (error instanceof Refusal) return { statut: 'REFUSEE', message: error.message };
    throw error;
  }
}

function apply(
  work: Work,
  { type, donnees, apres_op, version_attendue }: Operation,
  batch: readonly Operation[],
): Result {
  const kind = valueAt(kinds, type)!;
  const current = kind.current(work, donnees);
  const expected = apres_op ? versionAfter(work, apres_op) : version_attendue;
  // An erased mark is no content that a new one could overwrite unseen.
  const nothingThere = !current?.record && !expected;
  if (!nothingThere && current?.version !== expected)
    return { statut: 'CONFLIT', version: current?.version ?? 0, valeur: current?.record ?? null };
  const together = batch.flatMap((one) => (one.type === type ? one.donnees : []));
  const { version, record } = kind.apply(work, donnees, current, together);
  return { statut: 'APPLIQUEE', version, valeur: record };
}

/** The version that an earlier operation of the same device gave its row. */
export function versionAfter(work: Work, operation: string): number {
  const applied = work.data.appliedOperations.get(appliedKey(work, operation));
  if (!applied) throw new Refusal("La modification précédente de cet élément n'est pas arrivée au serveur.");
  return applied.version;
}
