import { dequal } from 'dequal/lite';
import { isJsonMap, mapIn, readJsonMap, textOf, type JsonMap } from '../json';
import type { SqlExecutor, Statement } from '../sql';
import type { RecordModule } from './modules';
import type { QueuedOperation } from './operations';
import type { RecordStore } from './recordStore';
import { valueAt } from '../../core/valueAt';

/** What the backend says of one operation. */
export interface RecordResult {
  readonly op_id?: unknown;
  readonly statut?: unknown;
  readonly version?: unknown;
  readonly message?: unknown;
  /** `enregistrement` and `version` as the backend holds them, with a conflict or refusal. */
  readonly serveur?: unknown;
}

const isApplied = ({ statut }: RecordResult): boolean => statut === 'APPLIQUEE' || statut === 'DEJA_APPLIQUEE';

/**
 * Settles what the backend answered, and tells whether anything left the queue. What it says of operations that have been
 * settled since changes nothing.
 */
export async function applyResults(
  store: RecordStore,
  results: readonly RecordResult[],
  acknowledged: readonly unknown[],
): Promise<boolean> {
  const now = store.nowStamp();
  return store.db.transaction(async (tx) => {
    const alike = await madeElsewhereToo(tx, results);
    await tx.batch([
      ['DELETE FROM acquittements WHERE op_id IN (SELECT value FROM json_each(?))', [JSON.stringify(acknowledged)]],
      ...results.flatMap((result): Statement[] => {
        const id = textOf(result.op_id) ?? '';
        if (isApplied(result)) return [acknowledge(id, now), ...removeFirst(id, versionOf(result.version))];
        if (alike.has(id)) return removeFirst(id, versionOf(serverCopyIn(result).version));
        if (result.statut === 'CONFLIT') return [setAside(id, 'conflit', result, now)];
        return result.statut === 'REFUSEE' || result.statut === 'INCOMPATIBLE'
          ? [setAside(id, 'refusee', result, now)]
          : [];
      }),
    ]);
    return alike.size > 0 || results.some(isApplied);
  });
}

/** Conflicts between equals: two phones of the teacher wrote the same, so that there is nothing to decide. */
async function madeElsewhereToo(tx: SqlExecutor, results: readonly RecordResult[]): Promise<ReadonlySet<string>> {
  const conflicts = new Map(
    results
      .filter(({ statut }) => statut === 'CONFLIT')
      .map((result) => [textOf(result.op_id) ?? '', serverCopyIn(result).enregistrement]),
  );
  if (conflicts.size === 0) return new Set();
  const sent = await tx.query<Pick<QueuedOperation, 'op_id' | 'donnees'>>(
    'SELECT op_id, donnees FROM operations WHERE op_id IN (SELECT value FROM json_each(?))',
    [JSON.stringify([...conflicts.keys()])],
  );
  const same = sent.filter(({ op_id, donnees }) => {
    const [here, there] = [readJsonMap(donnees), conflicts.get(op_id)];
    return (
      here &&
      isJsonMap(there) &&
      (here['supprime'] === true) === (there['supprime'] === true) &&
      dequal(here['donnees'], there['donnees'])
    );
  });
  return new Set(same.map(({ op_id }) => op_id));
}
const serverCopyIn = ({ serveur }: RecordResult): { readonly enregistrement?: unknown; readonly version?: unknown } =>
  mapIn(serveur);

const acknowledge = (id: string, now: string): Statement => [
  `INSERT OR REPLACE INTO acquittements (op_id, le, classroom_id)
   SELECT op_id, ?, classroom_id FROM operations JOIN enregistrements ON id = enregistrement_id WHERE op_id = ?`,
  [now, id],
];

/** The backend has this change, or needs it no more: the one that follows on the same record now expects this version. */
export const removeFirst = (id: string, version: number | null): Statement[] => [
  [
    `UPDATE enregistrements SET version_serveur = ?, etat_local = CASE
       WHEN EXISTS (SELECT 1 FROM operations WHERE enregistrement_id = id AND op_id != ?) THEN etat_local
       ELSE 'synchronise' END
     WHERE id = (SELECT enregistrement_id FROM operations WHERE op_id = ?)`,
    [version, id, id],
  ],
  ['UPDATE operations SET apres_op = NULL, version_attendue = ? WHERE apres_op = ?', [version, id]],
  ['DELETE FROM operations WHERE op_id = ?', [id]],
];

/** The operation waits for the teacher, and what follows on the same record waits for it. */
export const setAside = (
  id: string,
  state: QueuedOperation['etat'],
  { message, serveur }: RecordResult,
  now: string,
): Statement => [
  'UPDATE operations SET etat = ?, message = ?, reponse = ?, maj_le = ? WHERE op_id = ?',
  [state, textOf(message) ?? '', isJsonMap(serveur) ? JSON.stringify(serveur) : null, now, id],
];

/**
 * Writes a record as the backend sent it. One with changes of the phone stays as it is, unless the teacher gave them up.
 * Nothing for a kind of record that this application does not know.
 */
export function applyServerRecord(
  module: RecordModule,
  record: JsonMap,
  version: unknown,
  { now, force = false }: { now: string; force?: boolean },
): Statement | undefined {
  const id = textOf(record['id']);
  const kind = valueAt(module.kinds, textOf(record['type']) ?? '');
  if (!id || !kind) return undefined;
  const text = (name: string) => textOf(record[name]) ?? null;
  const columns = {
    id,
    type: text('type'),
    nature: kind.nature,
    school_id: text('school_id') ?? '',
    classroom_id: text('classroom_id') ?? '',
    student_id: text('student_id'),
    remplace_id: text('remplace_id'),
    ressource_version: text('ressource_version'),
    donnees: JSON.stringify(mapIn(record['donnees'])),
    supprime: record['supprime'] === true ? 1 : 0,
    version_serveur: versionOf(version),
    etat_local: 'synchronise',
    auteur: text('auteur'),
    cree_le: text('cree_le') ?? now,
    maj_le: now,
  };
  const names = Object.keys(columns);
  const unchanged = `WHERE etat_local = 'synchronise'
    AND NOT EXISTS (SELECT 1 FROM operations WHERE enregistrement_id = excluded.id)`;
  return [
    `INSERT INTO enregistrements (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})
     ON CONFLICT (id) DO UPDATE SET ${names.map((name) => `${name} = excluded.${name}`).join(', ')}
     ${force ? '' : unchanged}`,
    Object.values(columns),
  ];
}

/** An integer, or a text that holds one. */
export const versionOf = (version: unknown): number | null => {
  const text = textOf(version) ?? '';
  return /^\d+$/.test(text) ? Number(text) : null;
};

/** The backend's copy that came with a conflict or refusal. */
export const serverCopyOf = ({ reponse }: Pick<QueuedOperation, 'reponse'>): JsonMap => readJsonMap(reponse) ?? {};
