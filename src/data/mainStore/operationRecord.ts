import { readJsonMap, textOf, type JsonMap } from '../json';
import type { SqlExecutor, SqlValue, Statement } from '../sql';

/** The row that an operation changes. */
export interface StoredRecord {
  readonly table: 'ecoles' | 'classes' | 'eleves' | 'notes' | 'appreciations';
  readonly identity: Readonly<Record<string, string>>;
}

/** Told by the key alone, so that even an operation whose text is damaged can be settled. */
export function recordOf({ cle }: { readonly cle: string }): StoredRecord {
  const colon = cle.indexOf(':');
  const kind = cle.slice(0, colon);
  const id = cle.slice(colon + 1);
  const [student_id = '', annee_scolaire = '', type_evaluation = '', ...subject] = id.split('|');
  switch (kind) {
    case 'ecole':
      return { table: 'ecoles', identity: { school_id: id } };
    case 'classe':
      return { table: 'classes', identity: { classroom_id: id } };
    case 'eleve':
      return { table: 'eleves', identity: { student_id: id } };
    case 'appreciation':
      return { table: 'appreciations', identity: { student_id, annee_scolaire } };
    default:
      return {
        table: 'notes',
        identity: { student_id, annee_scolaire, type_evaluation, discipline: subject.join('|') },
      };
  }
}

export function updateRecord({ table, identity }: StoredRecord, columns: Record<string, SqlValue>): Statement {
  const assigned = Object.keys(columns).map((name) => `${name} = ?`);
  const where = Object.keys(identity).map((name) => `${name} = ?`);
  return [
    `UPDATE ${table} SET ${assigned.join(', ')} WHERE ${where.join(' AND ')}`,
    [...Object.values(columns), ...Object.values(identity)],
  ];
}

/** As the phone shows it; nothing where it does not. */
export async function readRecord(tx: SqlExecutor, { table, identity }: StoredRecord): Promise<JsonMap | undefined> {
  const where = Object.keys(identity).map((name) => `${name} = ?`);
  const [row] = await tx.query(`SELECT * FROM ${table} WHERE ${where.join(' AND ')}`, Object.values(identity));
  if (table === 'appreciations') return row && { texte: row['texte'] };
  return row && (table === 'eleves' || row['retire'] === 0) ? readJsonMap(row['donnees']) : undefined;
}

/** The columns that hold the backend's value of the record. */
export function contentOf({ table, identity }: StoredRecord, value: JsonMap): Record<string, SqlValue> {
  if (table === 'appreciations') return { texte: textOf(value['texte']) ?? null };
  // a mark comes under the year that its class had when it was sent
  const { annee_scolaire } = identity;
  if (table === 'notes') return { donnees: JSON.stringify({ ...value, annee_scolaire }), retire: 0 };
  const donnees = JSON.stringify(value);
  return table === 'eleves' ? { donnees, retire: value['active'] === false ? 1 : 0 } : { donnees };
}
