import { newOperationId } from '../../core/random';
import { isJsonMap, mapIn, readJsonMap, textOf, versionIn } from '../json';
import type { SqlExecutor, Statement } from '../sql';
import { upsertDownloaded } from './bulk';
import { carriedOver, isThereAlready, layOver, reviewLater } from './carriedOver';
import { noteDeletedElsewhere } from './deletedElsewhere';
import type { MainStore } from './mainStore';
import { contentOf, readRecord, recordOf, updateRecord } from './operationRecord';
import { keyOf, type Operation } from './queue';

/** What the backend says of one operation. */
export interface SyncResult {
  readonly op_id?: unknown;
  readonly statut?: unknown;
  readonly version?: unknown;
  /** The whole record as the backend holds it; absent for an erased mark. */
  readonly valeur?: unknown;
  readonly message?: unknown;
}

/**
 * Settles what the backend answered; also the same work done on two phones, about which there is nothing to ask. True when
 * nothing waits for the teacher.
 */
export async function applySyncResults(store: MainStore, results: readonly SyncResult[]): Promise<boolean> {
  let allApplied = true;
  await store.db.transaction(async (tx) => {
    const { byId, queuedFor } = await operationsOf(tx, results);
    const now = store.now();
    const writes: Statement[] = [];
    // Last: one that another phone has put into another school year takes its marks along, as they are then.
    const classes: Statement[] = [];
    const settled = new Map<string, Settled>();
    for (const { op_id, statut, version, valeur, message } of results) {
      const operation = byId.get(textOf(op_id));
      if (!operation) continue;
      const { op_id: id, cle } = operation;
      const isApplied = statut === 'APPLIQUEE' || statut === 'DEJA_APPLIQUEE';
      const isThere = async () => isThereAlready(operation, valeur) || isWithDouble(tx, operation, valeur);
      if (isApplied || (statut === 'CONFLIT' && (await isThere()))) {
        byId.delete(id);
        queuedFor.get(cle)!.delete(id);
        // what it waited for was applied too, perhaps by this very answer
        writes.push(...removeFromChain({ ...operation, apres_op: null }, version));
        (recordOf(operation).table === 'classes' ? classes : writes).push(
          ...applyServerVersion(store, operation, version, valeur, queuedFor.get(cle)!.size === 0),
        );
        if (isApplied) writes.push(['INSERT OR REPLACE INTO acquittements (op_id, le) VALUES (?, ?)', [id, now]]);
        settled.set(cle, { change: operation, there: valeur });
        continue;
      }
      const [next] = queuedFor.get(cle)!;
      if (statut === 'CONFLIT' && next !== id && operation.apres_op === null) continue; // told again in its turn
      // with the version that was expected it would be the same for ever
      const isNews = versionIn(version) !== operation.version_attendue;
      const donnees = statut === 'CONFLIT' && next === id && isNews ? carriedOver(operation, valeur) : undefined;
      if (donnees !== undefined) {
        const sent = { ...operation, donnees };
        writes.push(...sendOver(store, sent, { version, valeur }));
        settled.set(cle, { change: operation, there: layOver(valeur, sent) });
        continue;
      }
      allApplied &&= statut === 'EN_ATTENTE'; // it waits for another of this answer
      if (statut === 'CONFLIT')
        writes.push([
          "UPDATE operations SET etat = 'conflit', reponse = ?, message = ?, maj_le = ? WHERE op_id = ?",
          [
            JSON.stringify({ version, valeur }),
            'Cet élément a été modifié sur le serveur depuis votre dernière connexion.',
            now,
            id,
          ],
        ]);
      else if (statut === 'REFUSEE') writes.push(refuseOperation(id, textOf(message) ?? 'Refusée par le serveur', now));
    }
    const waiting = [...settled.values()].filter(({ change }) => queuedFor.get(change.cle)!.size > 0);
    for (const [statements, ofClasses] of [
      [writes, false],
      [classes, true],
    ] as const) {
      await tx.batch(statements);
      for (const one of waiting)
        if ((recordOf(one.change).table === 'classes') === ofClasses) await tx.batch(await layWaitingOver(tx, one));
    }
  });
  return allApplied;
}

/** Another phone has put the pupil away as the double of one who has all that the change writes. */
async function isWithDouble(tx: SqlExecutor, operation: Operation, there: unknown): Promise<boolean> {
  const stays = whoStays(operation, there);
  if (stays === undefined) return false;
  const double = await readRecord(tx, { table: 'eleves', identity: { student_id: stays } });
  return isThereAlready(operation, double && { ...double, active: true });
}
/** In the place of a pupil whom another phone has put away as a double, while this one was changing him. */
function whoStays(operation: Operation, there: unknown): string | undefined {
  const { active, doublons } = mapIn(there);
  const { student_id = '' } = recordOf(operation).identity;
  const isGone = operation.type === 'modifier_eleve' && active === false;
  return isGone ? textOf(mapIn(doublons)[student_id]) : undefined;
}

/** A change of a record that was settled, and what the record is with it. */
interface Settled {
  readonly change: Operation;
  readonly there: unknown;
}

/**
 * What waits behind it was begun without knowing what others have changed: it is looked at again, and whoever changes the
 * record from now on sees it.
 */
export async function layWaitingOver(tx: SqlExecutor, { change, there }: Settled): Promise<Statement[]> {
  const record = recordOf(change);
  if (!isJsonMap(there) && record.table !== 'notes') return []; // of an erased mark alone there is nothing to answer
  const { writes, shown } = reviewLater(await laterThan(tx, change), there, change);
  const isGone = !isJsonMap(shown) || shown['active'] === false;
  return [
    ...writes,
    updateRecord(record, { ...(isJsonMap(shown) && contentOf(record, shown)), ...(isGone && { retire: 1 }) }),
  ];
}

/**
 * The change keeps its place, under a new name, and overwrites what the backend answered, which is all that it replaces now;
 * or it waits for what came `before`.
 */
export function sendOver(
  store: MainStore,
  { op_id, donnees }: Pick<Operation, 'op_id' | 'donnees'>,
  { version, valeur }: Pick<SyncResult, 'version' | 'valeur'>,
  before?: string,
): Statement[] {
  const renewed = newOperationId(store.random);
  return [
    [
      `UPDATE operations SET op_id = ?, etat = 'en_attente', apres_op = ?, version_attendue = ?, donnees = ?, reponse = ?,
       message = NULL, maj_le = ? WHERE op_id = ?`,
      [
        renewed,
        before ?? null,
        before === undefined ? versionIn(version) : null,
        donnees,
        isJsonMap(valeur) ? JSON.stringify({ valeur }) : null,
        store.now(),
        op_id,
      ],
    ],
    ['UPDATE operations SET apres_op = ? WHERE apres_op = ?', [renewed, op_id]],
  ];
}

/** What waits behind a change of its record. */
const laterThan = (tx: SqlExecutor, { cle, ordre }: Operation): Promise<Operation[]> =>
  tx.query<Operation>('SELECT * FROM operations WHERE cle = ? AND ordre > ? ORDER BY ordre', [cle, ordre]);

export const refuseOperation = (id: string, message: string, now: string): Statement => [
  "UPDATE operations SET etat = 'refusee', message = ?, maj_le = ? WHERE op_id = ?",
  [message, now, id],
];

/** Takes the operation out. The one that waited for it now expects this version, or waits for what came before. */
export const removeFromChain = ({ op_id, apres_op }: Operation, version: unknown): Statement[] => [
  [
    'UPDATE operations SET apres_op = ?, version_attendue = ? WHERE apres_op = ?',
    [apres_op, apres_op === null ? (textOf(version) ?? null) : null, op_id],
  ],
  ['DELETE FROM operations WHERE op_id = ?', [op_id]],
];

/** The row takes the backend's version, and its content too once no other change of it waits. */
export function applyServerVersion(
  store: MainStore,
  operation: Operation,
  version: unknown,
  value: unknown,
  nothingLeft: boolean,
): Statement[] {
  // answers that are on their way know nothing of this yet
  store.noteSettled(operation.cle);
  const classId = textOf(readJsonMap(operation.donnees)?.['classroom_id']);
  if (classId) store.noteSettled(keyOf.results(classId));

  const record = recordOf(operation);
  const version_serveur = textOf(version) ?? null;
  // what this phone alone has noted of a double passes to who stays
  const gone = whoStays(operation, value)
    ? [noteDeletedElsewhere('eleves', 'student_id', record.identity['student_id']!)]
    : [];
  if (!nothingLeft) return [...gone, updateRecord(record, { version_serveur })];
  const erased = record.table === 'notes' && !isJsonMap(value);
  const writes = [
    ...gone,
    updateRecord(record, {
      version_serveur,
      etat_local: 'synchronise',
      ...(isJsonMap(value) && contentOf(record, value)),
      ...(erased && { retire: 1 }),
    }),
  ];
  if (classId) writes.push(...inYearOfClass(store, operation, classId, version_serveur, value));
  // a school made here is complete on the phone
  if (record.table === 'ecoles')
    writes.push([
      'INSERT OR REPLACE INTO synchronisations (portee, derniere_reussite) VALUES (?, ?)',
      [`ecole:${record.identity['school_id']}`, store.now()],
    ]);
  return writes;
}

/**
 * A class is in one school year, but a screen that was open before it was corrected goes on in the former one. What was typed
 * there is also put where the backend has it: screens that know the year show it, and its next change names its version.
 */
function inYearOfClass(
  store: MainStore,
  { cle }: Operation,
  classroom_id: string,
  version_serveur: string | null,
  value: unknown,
): Statement[] {
  const { table, identity } = recordOf({ cle });
  const { annee_scolaire: typedIn, student_id, type_evaluation, discipline } = identity;
  if (!typedIn) return [];
  // Nothing tells the year of an erased mark: it is gone from all of them. The plus keeps the search to the pupil's marks.
  if (!isJsonMap(value))
    return [
      [
        `UPDATE notes SET retire = 1, version_serveur = ?1 WHERE student_id = ?2 AND type_evaluation = ?3 AND discipline = ?4
         AND +classroom_id = ?5 AND etat_local = 'synchronise' AND CAST(version_serveur AS INTEGER) < CAST(?1 AS INTEGER)`,
        [version_serveur, student_id!, type_evaluation ?? null, discipline ?? null, classroom_id],
      ],
    ];
  const annee_scolaire = textOf(value['annee_scolaire']) ?? typedIn;
  if (annee_scolaire === typedIn) return [];
  store.noteSettled(cle.replace(`|${typedIn}`, () => `|${annee_scolaire}`));
  const there = { table, identity: { ...identity, annee_scolaire } };
  const row = { classroom_id, retire: 0, recu_le: store.now(), version_serveur, ...contentOf(there, value) };
  return upsertDownloaded(table, Object.keys(identity), [{ ...there.identity, ...row }]);
}

/** The operations that the results speak of, and what is queued for each of their records. */
async function operationsOf(tx: SqlExecutor, results: readonly SyncResult[]) {
  const ids = JSON.stringify(results.map(({ op_id }) => textOf(op_id) ?? ''));
  const named = 'op_id IN (SELECT value FROM json_each(?))';
  const [operations = [], queued = []] = await tx.read([
    [`SELECT * FROM operations WHERE ${named}`, [ids]],
    [
      `SELECT op_id, cle FROM operations WHERE cle IN (SELECT cle FROM operations WHERE ${named}) ORDER BY ordre`,
      [ids],
    ],
  ]);
  const queuedFor = new Map<unknown, Set<unknown>>(queued.map(({ cle }) => [cle, new Set()]));
  for (const { op_id, cle } of queued) queuedFor.get(cle)!.add(op_id);
  const byId = new Map<unknown, Operation>((operations as unknown as Operation[]).map((row) => [row.op_id, row]));
  return { byId, queuedFor };
}
