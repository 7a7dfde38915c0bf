import { newOperationId } from '../../core/random';
import { isJsonMap, readJsonMap, textOf, versionIn, type JsonMap } from '../json';
import type { PupilRecord } from '../records';
import type { SqlExecutor, Statement } from '../sql';
import type { MainStore } from './mainStore';
import { recordOf } from './operationRecord';

export type OperationType =
  | 'creer_ecole'
  | 'modifier_ecole'
  | 'creer_classe'
  | 'modifier_classe'
  | 'creer_eleve'
  | 'modifier_eleve'
  | 'archiver_eleve'
  | 'restaurer_eleve'
  | 'enregistrer_note'
  | 'effacer_note'
  | 'enregistrer_appreciation';

/** A change of the phone that the backend has not settled yet. */
export interface Operation {
  /** The order of sending. */
  readonly ordre: number;
  readonly op_id: string;
  readonly type: OperationType;
  /** The record that it changes: `eleve:<id>`. */
  readonly cle: string;
  readonly donnees: string;
  readonly version_attendue: number | null;
  /** The operation on the same record that must be applied before. */
  readonly apres_op: string | null;
  readonly etat: 'en_attente' | 'conflit' | 'refusee';
  readonly message: string | null;
  /** As JSON: the backend's version and value with a conflict, before it the value that the teacher saw. */
  readonly reponse: string | null;
  readonly tentatives: number;
}

export const keyOf = {
  school: (id: string) => `ecole:${id}`,
  class: (id: string) => `classe:${id}`,
  pupil: (id: string) => `eleve:${id}`,
  mark: (...parts: [pupil: string, year: string, evaluation: string, subject: string]) => `note:${parts.join('|')}`,
  comment: (pupil: string, year: string) => `appreciation:${pupil}|${year}`,
  /** No record: whatever the backend computes from the class. */
  results: (classId: string) => `resultats:${classId}`,
};

export interface NewOperation {
  readonly type: OperationType;
  readonly key: string;
  readonly payload: JsonMap;
  /** The version of the row that is changed. */
  readonly serverVersion?: string | null | undefined;
  /** What the teacher saw of the record: the phone may not have received that version itself. */
  readonly seen?: JsonMap | undefined;
}

/**
 * Writes the row of an edit and queues its operation, inside the edit's transaction. Only the first operation of a record
 * carries the version that the backend must still hold; each later one waits for the one before.
 */
export async function enqueueOperation(
  store: MainStore,
  tx: SqlExecutor,
  { type, key, payload, serverVersion, seen }: NewOperation,
  row: readonly Statement[],
): Promise<string> {
  const id = newOperationId(store.random);
  const expected = type.startsWith('creer_') ? null : versionIn(serverVersion);
  await tx.batch([
    ...row,
    [
      `INSERT INTO operations (op_id, type, cle, donnees, version_attendue, apres_op, reponse, cree_le, maj_le)
       SELECT ?1, ?2, ?3, ?4, CASE WHEN before IS NULL THEN ?5 END, before, ?7, ?6, ?6
       FROM (SELECT (SELECT op_id FROM operations WHERE cle = ?3 ORDER BY ordre DESC LIMIT 1) AS before)`,
      [id, type, key, JSON.stringify(payload), expected, store.now(), seen ? JSON.stringify({ valeur: seen }) : null],
    ],
    // results that the backend computed for this class no longer hold
    [
      `INSERT OR REPLACE INTO meta (cle, valeur)
       SELECT 'calcul_invalide:' || cle, '1' FROM reponses_serveur WHERE ${classOfAnswer} = ?`,
      [typeof payload['classroom_id'] === 'string' ? payload['classroom_id'] : null],
    ],
  ]);
  return id;
}

/** The second field of a kept answer's key, in SQL: `resultats|<class>|…`. Null where there is none. */
const classOfAnswer = `CASE WHEN instr(cle, '|') = 0 THEN NULL ELSE
  substr(substr(cle, instr(cle, '|') + 1), 1, instr(substr(cle, instr(cle, '|') + 1) || '|', '|') - 1) END`;

const placeOfOperation = (member: string) =>
  `CASE WHEN json_valid(donnees) THEN json_extract(donnees, '$.${member}') END`;

/** The class that an operation speaks of. Its index serves only where it is asked for in these words. */
export const classOfOperation = placeOfOperation('classroom_id');

/** A row where some queued operation, whatever its state, speaks of the class. */
export const pendingForClass = `SELECT 1 FROM operations WHERE ${classOfOperation} = ? LIMIT 1`;

/** The schools and classes that some queued operation, whatever its state, speaks of. */
export async function pendingPlaces(
  tx: SqlExecutor,
): Promise<{ schools: ReadonlySet<unknown>; classes: ReadonlySet<unknown> }> {
  const rows = await tx.query(
    `SELECT DISTINCT ${placeOfOperation('school_id')} AS school, ${classOfOperation} AS class FROM operations`,
  );
  return {
    schools: new Set(rows.map((row) => row['school'] ?? undefined)),
    classes: new Set(rows.map((row) => row['class'] ?? undefined)),
  };
}

/** Whether any queued operation, whatever its state, speaks of the school or of the class. */
export async function hasPendingOperationFor(
  tx: SqlExecutor,
  { schoolId, classId }: { schoolId?: string | undefined; classId?: string | undefined },
): Promise<boolean> {
  if (classId !== undefined && (await tx.query(pendingForClass, [classId])).length > 0) return true;
  return schoolId !== undefined && (await pendingPlaces(tx)).schools.has(schoolId);
}

export const hasPendingChange = async (store: MainStore, key: string): Promise<boolean> =>
  (await store.db.query('SELECT 1 FROM operations WHERE cle = ? LIMIT 1', [key])).length > 0;

/** Whether the backend does not know the record yet: its creation is still queued. */
export async function hasPendingCreation(
  store: MainStore,
  { schoolId, classId, pupilId }: { schoolId?: string; classId?: string; pupilId?: string },
): Promise<boolean> {
  const rows = await store.db.query(
    `SELECT 1 FROM operations WHERE (type = 'creer_ecole' AND cle = ?) OR (type = 'creer_classe' AND cle = ?)
     OR (type = 'creer_eleve' AND cle = ?) LIMIT 1`,
    [
      schoolId === undefined ? null : keyOf.school(schoolId),
      classId === undefined ? null : keyOf.class(classId),
      pupilId === undefined ? null : keyOf.pupil(pupilId),
    ],
  );
  return rows.length > 0;
}

/** The classes and pupils that the backend does not know yet. */
export async function pendingCreations(store: MainStore): Promise<{ classes: string[]; pupils: string[] }> {
  const rows = await store.db.query<{ type: OperationType; cle: string }>(
    "SELECT type, cle FROM operations WHERE type IN ('creer_classe', 'creer_eleve')",
  );
  const idsOf = (wanted: OperationType) =>
    rows.filter(({ type }) => type === wanted).map(({ cle }) => cle.slice(cle.indexOf(':') + 1));
  return { classes: idsOf('creer_classe'), pupils: idsOf('creer_eleve') };
}

export async function countOperations(store: MainStore): Promise<number> {
  const [row] = await store.db.query<{ count: number }>('SELECT COUNT(*) AS count FROM operations');
  return row?.count ?? 0;
}

export interface BlockedOperation extends Operation {
  readonly description: string;
}

/** What waits for the teacher's decision, in its order; a conflict with what the phone has there now. */
export async function selectBlockedOperations(store: MainStore): Promise<BlockedOperation[]> {
  const rows = await store.db.query<Operation>(
    `SELECT * FROM operations WHERE cle IN (SELECT cle FROM operations WHERE etat != 'en_attente') ORDER BY ordre`,
  );
  return Promise.all(
    rows
      .filter(({ etat }) => etat !== 'en_attente')
      .map(async (blocked) => {
        const operation =
          blocked.etat === 'conflit'
            ? rows
                .filter(({ cle, ordre }) => cle === blocked.cle && ordre > blocked.ordre)
                .reduce(changedSince, blocked)
            : blocked;
        return { ...operation, description: await describeOperation(store, operation) };
      }),
  );
}

/** The change as a later one has left it: a mark or text is another one, a field has another value. */
function changedSince(change: Operation, later: Operation): Operation {
  if (/^(enregistrer|effacer)_/.test(change.type)) return { ...change, type: later.type, donnees: later.donnees };
  const written = readJsonMap(change.donnees);
  const [fields, now] = [written?.['champs'], readJsonMap(later.donnees)?.['champs']];
  if (!isJsonMap(fields) || !isJsonMap(now)) return change;
  const champs = Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, Object.hasOwn(now, name) ? now[name] : value]),
  );
  return { ...change, donnees: JSON.stringify({ ...written, champs }) };
}

/** One French line that tells the teacher which change it is. */
export async function describeOperation(store: MainStore, operation: Operation): Promise<string> {
  // The first screen, which loads this file, never describes any.
  const [{ subjectDisplayName }, { withDe }] = await Promise.all([
    import('../../core/evaluations'),
    import('../../core/frenchWords'),
  ]);
  const { type } = operation;
  const payload = readJsonMap(operation.donnees) ?? recordOf(operation).identity;
  const text = (member: string) => textOf(payload[member]) ?? '';
  const pupil = () => pupilNameForOperation(store, text('student_id'));
  const mark = () => `${subjectDisplayName(text('discipline'))} (${text('type_evaluation')})`;
  switch (type) {
    case 'creer_ecole':
      return `Nouvelle école « ${text('nom')} »`;
    case 'modifier_ecole':
      return "Modification de l'école";
    case 'creer_classe':
      return `Nouvelle classe « ${text('nom')} »`;
    case 'modifier_classe':
      return `Modification de la classe${await classNameForOperation(store, text('classroom_id'))}`;
    case 'creer_eleve':
      return `Nouvel élève ${await pupil()}`;
    case 'modifier_eleve':
      return `Fiche ${withDe(await pupil())}`;
    case 'archiver_eleve':
      return `Suppression ${withDe(await pupil())}`;
    case 'restaurer_eleve':
      return `Restauration ${withDe(await pupil())}`;
    case 'enregistrer_note':
      return `Note ${withDe(mark())} — ${await pupil()}`;
    case 'effacer_note':
      return `Note effacée : ${mark()} — ${await pupil()}`;
    case 'enregistrer_appreciation':
      return `Appréciation — ${await pupil()}`;
    default:
      return type;
  }
}

async function classNameForOperation(store: MainStore, id: string): Promise<string> {
  const [row] = await store.db.query<{ donnees: string }>('SELECT donnees FROM classes WHERE classroom_id = ?', [id]);
  const name = textOf(readJsonMap(row?.donnees)?.['nom']);
  return name ? ` « ${name} »` : '';
}

async function pupilNameForOperation(store: MainStore, id: string): Promise<string> {
  const [row] = await store.db.query<{ donnees: string }>('SELECT donnees FROM eleves WHERE student_id = ?', [id]);
  const { nom, prenoms }: Partial<PupilRecord> = readJsonMap(row?.donnees) ?? {};
  return `${nom ?? ''} ${prenoms ?? ''}`.trim() || 'élève';
}
