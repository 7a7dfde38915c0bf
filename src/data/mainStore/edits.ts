import { dequal } from 'dequal/lite';
import { decodeJsonMap, readJsonMap, textOf, type JsonMap } from '../json';
import type { Row, SqlExecutor, Statement } from '../sql';
import { StoreValidationError } from '../storeErrors';
import { enqueueOperation, type OperationType } from './queue';
import type { MainStore } from './mainStore';

/** What the edits of schools, classes and pupils share: one transaction writes the row and queues its operation. */
export interface Target {
  readonly table: 'ecoles' | 'classes' | 'eleves';
  readonly column: string;
  /** Says that the record is not on this phone. */
  readonly missing: string;
}

export interface StoredRow extends Row {
  donnees: string;
  etat_local: 'synchronise' | 'nouveau' | 'modifie';
  version_serveur: string | null;
}

export async function requireRow(tx: SqlExecutor, target: Target, id: string): Promise<StoredRow> {
  const [row] = await tx.query<StoredRow>(
    `SELECT donnees, etat_local, version_serveur FROM ${target.table} WHERE ${target.column} = ?`,
    [id],
  );
  if (!row) throw new StoreValidationError(target.missing);
  return row;
}

/** The record as it is stored. It reads no other: what was just made would be made again where another one is damaged. */
export const storedRecord = async <T extends JsonMap>(store: MainStore, target: Target, id: string): Promise<T> =>
  decodeJsonMap<T>((await requireRow(store.db, target, id)).donnees);

/** Puts the given members into the stored object; a record that the backend does not know yet stays new. */
export const changedRow = (target: Target, id: string, row: StoredRow, changes: JsonMap): Statement => [
  `UPDATE ${target.table} SET donnees = ?, etat_local = ? WHERE ${target.column} = ?`,
  [JSON.stringify({ ...decodeJsonMap(row.donnees), ...changes }), nextLocalState(row.etat_local), id],
];

export interface FieldsEdit {
  readonly type: OperationType;
  readonly key: string;
  /** The identifiers that the operation carries beside the changed fields. */
  readonly ids: JsonMap;
  readonly id: string;
  readonly fields: JsonMap;
}

/** Changes fields of a record. A form gives them all: what it left as it was is not sent, nor written over elsewhere. */
export async function changeFields(store: MainStore, target: Target, edit: FieldsEdit): Promise<void> {
  const { type, key, ids, id, fields } = edit;
  await store.db.transaction(async (tx) => {
    const row = await requireRow(tx, target, id);
    const before = readJsonMap(row.donnees) ?? {};
    const champs = Object.fromEntries(
      Object.entries(fields).filter(([name, value]) => !dequal(value, before[name] ?? '')),
    );
    if (Object.keys(champs).length === 0) {
      // what is put back may have been changed at the backend alone: it is told there
      if (row.etat_local === 'synchronise' && store.missing.has('ecole'))
        throw new StoreValidationError(target.missing);
      return;
    }
    // what another phone changes elsewhere in the record is no conflict, as long as the record is there
    const seen = Object.fromEntries(Object.keys(champs).map((name) => [name, before[name] ?? '']));
    const payload = { ...ids, champs };
    const operation = { type, key, payload, serverVersion: row.version_serveur, seen: { ...seen, active: true } };
    await enqueueOperation(store, tx, operation, [changedRow(target, id, row, champs)]);
  });
}

const nextLocalState = (state: StoredRow['etat_local']): 'nouveau' | 'modifie' =>
  state === 'nouveau' ? 'nouveau' : 'modifie';

/** The fields of the list that have a value, in the order in which they are given. */
export const keepFields = (fields: object, list: object): JsonMap =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) => Object.hasOwn(list, name) && value !== null && value !== undefined,
    ),
  );

/** The member as trimmed text; `label` begins the sentence that refuses an empty one: "Le nom est". */
export function requireField(fields: JsonMap, name: string, label: string): string {
  const text = (textOf(fields[name]) ?? '').trim();
  if (!text) throw new StoreValidationError(`${label} obligatoire`);
  return text;
}

/** One more than the highest rank among the siblings, withdrawn ones included; 0 for the first. */
export async function nextRank(
  tx: SqlExecutor,
  table: Target['table'],
  siblings?: { column: string; value: string },
): Promise<number> {
  const [row] = await tx.query<{ m: number | null }>(
    `SELECT MAX(rang) AS m FROM ${table}${siblings ? ` WHERE ${siblings.column} = ?` : ''}`,
    siblings ? [siblings.value] : [],
  );
  return (row?.m ?? -1) + 1;
}
