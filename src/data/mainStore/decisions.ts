import { decodeJsonMap, isJsonMap, mapIn, readJsonMap, textOf, versionIn, type JsonMap } from '../json';
import type { SqlExecutor, Statement } from '../sql';
import { layOver, takenBack } from './carriedOver';
import type { MainStore } from './mainStore';
import { contentOf, readRecord, recordOf, updateRecord, type StoredRecord } from './operationRecord';
import type { Operation } from './queue';
import { applyServerVersion, layWaitingOver, removeFromChain, sendOver } from './syncResults';

// What the teacher decides about an operation in conflict or refused. Nothing happens where it has been settled since.

/** The change keeps its place and overwrites the version that the backend holds now. */
export const keepLocalVersion = (store: MainStore, id: string): Promise<void> =>
  decide(store, id, 'conflit', async (tx, operation) => {
    // where the answer is damaged, the backend gives it again with a new conflict
    const answer = readJsonMap(operation.reponse) ?? {};
    const earlier = (await othersOf(tx, operation)).filter(({ ordre }) => ordre < operation.ordre);
    await tx.batch(sendOver(store, operation, answer, earlier.at(-1)?.op_id));
    const { valeur } = answer;
    if (!isJsonMap(valeur)) return [];
    // what the other phone has put away stays in sight here
    const kept = valeur['active'] === false ? { ...valeur, active: true } : valeur;
    return layWaitingOver(tx, { change: operation, there: [...earlier, operation].reduce<unknown>(layOver, kept) });
  });

/**
 * The change is dropped, and with it what the later ones write in the same place: the teacher would find there what she has
 * just decided against. Later changes of other fields are laid over the backend's version; where that is a deletion, they go
 * too, or they would bring the record back.
 */
export const keepServerVersion = (store: MainStore, id: string): Promise<void> =>
  decide(store, id, 'conflit', async (tx, operation) => {
    const { version, valeur } = answerOf(operation.reponse);
    const writes = removeFromChain(operation, versionIn(version));
    const isDeleted = mapIn(valeur)['active'] === false;
    const isEarlier = ({ ordre }: Operation) => ordre < operation.ordre;
    const others: Operation[] = [];
    let { apres_op } = operation;
    for (const other of await othersOf(tx, operation)) {
      const left = isEarlier(other) ? other : isDeleted ? undefined : elsewhere(other, operation);
      if (left) others.push(left);
      else writes.push(...removeFromChain({ ...other, apres_op }, versionIn(version)));
      if (left && !isEarlier(other)) apres_op = left.op_id;
      if (left && left !== other)
        writes.push([
          'UPDATE operations SET donnees = ?, reponse = ? WHERE op_id = ?',
          [left.donnees, left.reponse, left.op_id],
        ]);
    }
    writes.push(...applyServerVersion(store, operation, version, valeur, others.length === 0));
    await tx.batch(writes);
    return layWaitingOver(tx, { change: operation, there: others.filter(isEarlier).reduce<unknown>(layOver, valeur) });
  });

/** What a later change of the record writes in other places than this one. */
function elsewhere(later: Operation, dropped: Operation): Operation | undefined {
  const fields = fieldsOf(dropped);
  const own = fieldsOf(later);
  if (!fields || !own) return undefined;
  const kept = own.filter((name) => !fields.includes(name));
  if (kept.length === own.length) return later;
  if (kept.length === 0) return undefined;
  const only = (map: unknown) =>
    Object.fromEntries(Object.entries(mapIn(map)).filter(([name]) => !fields.includes(name)));
  const change = readJsonMap(later.donnees)!;
  const answer = readJsonMap(later.reponse);
  return {
    ...later,
    donnees: JSON.stringify({ ...change, champs: only(change['champs']) }),
    // what was seen there was never the backend's
    reponse: answer && later.etat === 'en_attente' ? JSON.stringify({ valeur: only(answer['valeur']) }) : later.reponse,
  };
}

/** The fields of the record that a change writes; nothing where it writes all of it, as a mark. */
function fieldsOf({ type, donnees }: Operation): readonly string[] | undefined {
  if (type === 'archiver_eleve' || type === 'restaurer_eleve') return ['active'];
  if (type === 'effacer_note' || type.startsWith('enregistrer_')) return undefined;
  const change = readJsonMap(donnees) ?? {};
  return Object.keys(isJsonMap(change['champs']) ? change['champs'] : change);
}

export const retryRefused = (store: MainStore, id: string): Promise<void> =>
  decide(store, id, 'refusee', () =>
    Promise.resolve([
      ["UPDATE operations SET etat = 'en_attente', message = NULL, maj_le = ? WHERE op_id = ?", [store.now(), id]],
    ]),
  );

const idIn: Partial<Record<Operation['type'], string>> = {
  creer_ecole: 'school_id',
  creer_classe: 'classroom_id',
  creer_eleve: 'student_id',
};
/** What can never be sent without the record that the operation makes: its later changes, and all that was put in it. */
export async function dependentsOf(tx: SqlExecutor, { type, cle, ordre }: Operation): Promise<Operation[]> {
  const member = idIn[type];
  if (!member) return [];
  return tx.query<Operation>(
    `SELECT * FROM operations WHERE ordre > ?
     AND (cle = ? OR CASE WHEN json_valid(donnees) THEN donnees ->> ? END = ?) ORDER BY ordre`,
    [ordre, cle, member, cle.slice(cle.indexOf(':') + 1)],
  );
}

/**
 * The change is dropped, and the record given back: the next download replaces it. With a record that was made here goes
 * what depends on it, or the backend would refuse hundreds of marks one by one.
 */
export const abandonRefused = (store: MainStore, id: string): Promise<void> =>
  decide(store, id, 'refusee', async (tx, operation) => {
    const dependents = await dependentsOf(tx, operation);
    if (dependents.length > 0)
      return [operation, ...dependents].flatMap((each): Statement[] => [
        ['DELETE FROM operations WHERE op_id = ?', [each.op_id]],
        updateRecord(recordOf(each), { etat_local: 'synchronise', retire: 1 }),
      ]);
    const others = await othersOf(tx, operation);
    // what follows expects what this one expected, or it would overwrite another device's change unseen
    const writes = removeFromChain(operation, operation.version_attendue);
    const record = recordOf(operation);
    const shown = await readRecord(tx, record);
    const later = others.filter(({ ordre }) => ordre > operation.ordre);
    if (shown) writes.push(updateRecord(record, contentOf(record, takenBack(shown, operation, later))));
    later.forEach(({ op_id, etat, reponse }, place) => {
      const seen = etat === 'en_attente' && readJsonMap(reponse)?.['valeur'];
      if (isJsonMap(seen))
        writes.push([
          'UPDATE operations SET reponse = ? WHERE op_id = ?',
          [JSON.stringify({ valeur: takenBack(seen, operation, later.slice(0, place)) }), op_id],
        ]);
    });
    if (others.length > 0) return writes;
    writes.push(updateRecord(record, { etat_local: 'synchronise' }));
    if (operation.type.startsWith('creer_') || (await neverConfirmed(tx, record)))
      writes.push(updateRecord(record, { retire: 1 }));
    const classId = textOf(readJsonMap(operation.donnees)?.['classroom_id']);
    if (classId) writes.push(['DELETE FROM synchronisations WHERE portee LIKE ?', [`notes:${classId}|%`]]);
    return writes;
  });

/** A class or pupil whose creation was given up, and which was changed once more on a screen that was still open. */
async function neverConfirmed(tx: SqlExecutor, { table, identity }: StoredRecord): Promise<boolean> {
  if (table !== 'classes' && table !== 'eleves') return false;
  const [column, id] = Object.entries(identity)[0]!;
  const rows = await tx.query(`SELECT 1 FROM ${table} WHERE ${column} = ? AND version_serveur IS NULL`, [id]);
  return rows.length > 0;
}

async function decide(
  store: MainStore,
  id: string,
  state: Operation['etat'],
  writes: (tx: SqlExecutor, operation: Operation) => Promise<Statement[]>,
): Promise<void> {
  await store.db.transaction(async (tx) => {
    const [operation] = await tx.query<Operation>('SELECT * FROM operations WHERE op_id = ? AND etat = ?', [id, state]);
    if (operation) await tx.batch(await writes(tx, operation));
  });
}

const answerOf = (answer: string | null): JsonMap => (answer === null ? {} : decodeJsonMap(answer));

/** The other changes of the same record, in their order. */
const othersOf = (tx: SqlExecutor, { cle, op_id }: Operation): Promise<Operation[]> =>
  tx.query<Operation>('SELECT * FROM operations WHERE cle = ? AND op_id != ? ORDER BY ordre', [cle, op_id]);
