import { decodeJsonMap, type JsonMap } from '../json';
import type { SqlExecutor, SqlValue } from '../sql';

export interface StoredRecord {
  readonly id: string;
  readonly type: string;
  readonly nature: 'document' | 'ajout';
  readonly school_id: string;
  readonly classroom_id: string;
  readonly student_id: string | null;
  /** The record that this one corrects. */
  readonly remplace_id: string | null;
  /** The version of the guide or programme that it was made from. */
  readonly ressource_version: string | null;
  readonly donnees: JsonMap;
  readonly supprime: boolean;
  /** Nothing until the backend has taken it. */
  readonly version_serveur: number | null;
  readonly etat_local: 'nouveau' | 'modifie' | 'synchronise';
  /** The device that made it. */
  readonly auteur: string | null;
  readonly cree_le: string;
  readonly maj_le: string;
  readonly appareil_origine: string | null;
}

export type SheetHead = Pick<StoredRecord, 'id' | 'cree_le' | 'etat_local' | 'donnees'>;

export type RecordRow = Omit<StoredRecord, 'donnees' | 'supprime'> & {
  readonly donnees: string;
  readonly supprime: number;
};

/** Reads records, from the store or inside one of its transactions. What was deleted is in no list. */
export class RecordReader {
  constructor(protected readonly sql: SqlExecutor) {}

  /** Also a deleted one. */
  async getRecord(id: string): Promise<StoredRecord | undefined> {
    const [record] = await this.#select('id = ?', [id]);
    return record;
  }

  /** Of every class, the last changed first. */
  listRecordsOfType(type: string): Promise<StoredRecord[]> {
    return this.#select('type = ? AND supprime = 0 ORDER BY maj_le DESC', [type]);
  }

  /**
   * What lists show of the sheets of every class, the last changed first. The courses of their lessons stay where they are:
   * those of a few years are a megabyte.
   */
  async listSheetHeads(): Promise<SheetHead[]> {
    const rows = await this.sql.query<SheetHead & { readonly donnees: unknown }>(
      `SELECT id, cree_le, etat_local,
         json_remove(donnees, '$.modifications', '$.contenu.deroulement', '$.contenu.habiletes_contenus') AS donnees
       FROM enregistrements WHERE type = 'fiche' AND supprime = 0 ORDER BY maj_le DESC`,
    );
    return rows.map((row) => ({ ...row, donnees: decodeJsonMap(row.donnees) }));
  }

  /** Of every type or of one, of every pupil or of one; the oldest first. */
  listClassRecords(classId: string, type?: string, pupilId?: string): Promise<StoredRecord[]> {
    const given: [string, string | undefined][] = [
      ['classroom_id = ?', classId],
      ['type = ?', type],
      ['student_id = ?', pupilId],
    ];
    const conditions = given.filter(([, value]) => value !== undefined);
    return this.#select(
      `${conditions.map(([condition]) => condition).join(' AND ')} AND supprime = 0 ORDER BY cree_le, id`,
      conditions.map(([, value]) => value!),
    );
  }

  /** How many of each type, or of those about a pupil; without reading them. */
  async countClassRecords(
    classId: string,
  ): Promise<readonly { type: string; student_id: string | null; count: number }[]> {
    return this.sql.query(
      `SELECT type, student_id, COUNT(*) AS count FROM enregistrements WHERE classroom_id = ? AND supprime = 0
       GROUP BY type, student_id`,
      [classId],
    );
  }

  async #select(where: string, params: SqlValue[]): Promise<StoredRecord[]> {
    const rows = await this.sql.query<RecordRow>(`SELECT * FROM enregistrements WHERE ${where}`, params);
    return rows.map(recordOfRow);
  }
}

export const recordOfRow = (row: RecordRow): StoredRecord => ({
  ...row,
  donnees: decodeJsonMap(row.donnees),
  supprime: row.supprime === 1,
});
