import type { JsonMap } from '../json';
import type { SqlExecutor, Statement } from '../sql';
import { StoreValidationError } from '../storeErrors';
import { queueChange, type QueuedOperation } from './operations';
import { recordOfRow, RecordReader, type RecordRow, type StoredRecord } from './recordReader';
import type { RecordStore } from './recordStore';

export interface NewRecord {
  readonly type: string;
  readonly school_id: string;
  readonly classroom_id: string;
  readonly student_id?: string | undefined;
  readonly donnees: JsonMap;
  /** The record that this one corrects. */
  readonly remplace_id?: string | undefined;
  readonly ressource_version?: string | undefined;
  /** Only where the tool that makes the record names it itself. */
  readonly id?: string | undefined;
}

/** Changes of one transaction: each record is written together with the operation that will send it. */
export class RecordEdits extends RecordReader {
  constructor(
    private readonly store: Pick<RecordStore, 'module' | 'identity' | 'nowStamp' | 'newId' | 'idOf'>,
    tx: SqlExecutor,
  ) {
    super(tx);
  }

  async createRecord(given: NewRecord): Promise<StoredRecord> {
    this.#check(given);
    if (given.remplace_id) {
      const replaced = await this.#correctedBy(given, given.remplace_id);
      // nobody else ever saw what the backend refused, and nothing else would send it again: it takes the correction
      if (replaced.record.version_serveur === null && replaced.queued[0]?.etat === 'refusee')
        return this.#write(replaced, {
          donnees: given.donnees,
          ressource_version: given.ressource_version ?? null,
        });
    }
    const record = this.#newRecord(given, await this.#momentOf(given));
    await this.sql.batch(this.#insertion(record));
    return record;
  }

  /** Makes the document that there is only once under a name, or brings it back with this content. */
  async createOnly(name: string, given: Omit<NewRecord, 'id' | 'remplace_id'>): Promise<StoredRecord> {
    const id = await this.store.idOf(name);
    return (await this.getRecord(id))
      ? this.updateRecord(id, given.donnees, false)
      : this.createRecord({ ...given, id });
  }

  /** Hundreds at once, in one message to the database; none of them is a correction. */
  async createRecords(given: readonly Omit<NewRecord, 'remplace_id'>[]): Promise<void> {
    given.forEach((one) => this.#check(one));
    await this.sql.batch(given.flatMap((one) => this.#insertion(this.#newRecord(one))));
  }

  /** Replaces the whole content; `deleted` withdraws the record or brings it back. */
  async updateRecord(id: string, donnees: JsonMap, deleted?: boolean): Promise<StoredRecord> {
    const [known] = await this.#documents([id]);
    return this.#write(known!, { donnees, supprime: deleted ?? known!.record.supprime });
  }

  /** Withdraws hundreds at once, each named once. */
  async withdrawRecords(ids: readonly string[]): Promise<void> {
    const known = await this.#documents(ids);
    await this.sql.batch(known.flatMap((one) => this.#change(one, { supprime: true })[1]));
  }

  #check({ type, school_id, classroom_id, student_id }: NewRecord): void {
    const kind = this.store.module.kinds[type];
    if (!kind) throw new StoreValidationError(`type inconnu : ${type}`);
    if (!school_id || !classroom_id) throw new StoreValidationError('ecole et classe obligatoires');
    if (kind.ofPupil && !student_id) throw new StoreValidationError('eleve obligatoire');
  }

  /**
   * Of a history the newest one holds: it must be later than all before it, also where the date of this phone or of another
   * one was lost or put forth.
   */
  async #momentOf({ type, classroom_id }: NewRecord): Promise<string> {
    const now = this.store.nowStamp();
    if (this.store.module.kinds[type]!.nature !== 'ajout') return now;
    const key = `${classroom_id}|${type}`;
    const last = this.#last.get(key) ?? (await this.#lastOf(classroom_id, type));
    const moment = last > now ? new Date(Date.parse(last) + 1).toISOString() : now;
    this.#last.set(key, moment);
    return moment;
  }
  readonly #last = new Map<string, string>();

  async #lastOf(classId: string, type: string): Promise<string> {
    const [row] = await this.sql.query<{ last: string | null }>(
      'SELECT MAX(cree_le) AS last FROM enregistrements WHERE classroom_id = ? AND type = ?',
      [classId, type],
    );
    return Number.isNaN(Date.parse(row?.last ?? '')) ? '' : row!.last!;
  }

  #newRecord(given: NewRecord, time = this.store.nowStamp()): StoredRecord {
    const { module, identity, newId } = this.store;
    return {
      id: given.id ?? newId(),
      type: given.type,
      nature: module.kinds[given.type]!.nature,
      school_id: given.school_id,
      classroom_id: given.classroom_id,
      student_id: given.student_id ?? null,
      remplace_id: given.remplace_id ?? null,
      ressource_version: given.ressource_version ?? null,
      donnees: given.donnees,
      supprime: false,
      version_serveur: null,
      etat_local: 'nouveau',
      auteur: identity,
      cree_le: time,
      maj_le: time,
      appareil_origine: identity,
    };
  }

  #insertion(record: StoredRecord): Statement[] {
    const columns = Object.keys(record);
    return [
      [
        `INSERT INTO enregistrements (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
        Object.values({ ...record, donnees: JSON.stringify(record.donnees), supprime: 0 }),
      ],
      ...queueChange(this.store, 'creer', record, []),
    ];
  }

  async #correctedBy(given: NewRecord, id: string): Promise<Known> {
    const [replaced] = await this.#find([id]);
    if (!replaced) throw new StoreValidationError('enregistrement remplace inconnu');
    const { type, classroom_id, student_id } = replaced.record;
    if (type !== given.type || classroom_id !== given.classroom_id || student_id !== (given.student_id ?? null))
      throw new StoreValidationError('une correction doit porter sur le meme type, la meme classe et le meme eleve');
    return replaced;
  }

  /** Those that may be changed, or a refusal. */
  async #documents(ids: readonly string[]): Promise<Known[]> {
    return (await this.#find(ids)).map((known) => {
      if (!known) throw new StoreValidationError('enregistrement inconnu');
      if (this.store.module.kinds[known.record.type]?.nature !== 'document')
        throw new StoreValidationError("un enregistrement d'historique ne se modifie pas : creer une correction");
      return known;
    });
  }

  async #find(ids: readonly string[]): Promise<(Known | undefined)[]> {
    const found = await this.sql.read(
      ids.flatMap((id): Statement[] => [
        ['SELECT * FROM enregistrements WHERE id = ?', [id]],
        ['SELECT * FROM operations WHERE enregistrement_id = ? ORDER BY ordre', [id]],
      ]),
    );
    return ids.map((_, index) => {
      const [row] = found[2 * index] as unknown as RecordRow[];
      return row && { record: recordOfRow(row), queued: found[2 * index + 1] as unknown as QueuedOperation[] };
    });
  }

  async #write(known: Known, changes: Partial<StoredRecord>): Promise<StoredRecord> {
    const [record, statements] = this.#change(known, changes);
    await this.sql.batch(statements);
    return record;
  }

  #change({ record: before, queued }: Known, changes: Partial<StoredRecord>): [StoredRecord, Statement[]] {
    const etat_local = before.etat_local === 'nouveau' ? 'nouveau' : 'modifie';
    const record: StoredRecord = { ...before, ...changes, etat_local, maj_le: this.store.nowStamp() };
    const { id, donnees, ressource_version, supprime, maj_le } = record;
    return [
      record,
      [
        [
          `UPDATE enregistrements SET donnees = ?, ressource_version = ?, supprime = ?, etat_local = ?, maj_le = ?
           WHERE id = ?`,
          [JSON.stringify(donnees), ressource_version, Number(supprime), etat_local, maj_le, id],
        ],
        ...queueChange(this.store, 'modifier', record, queued),
      ],
    ];
  }
}

interface Known {
  readonly record: StoredRecord;
  /** Its operations, in their order. */
  readonly queued: readonly QueuedOperation[];
}
