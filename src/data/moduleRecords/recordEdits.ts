import type { JsonMap } from '../json';
import type { SqlExecutor } from '../sql';
import { StoreValidationError } from '../storeErrors';
import { queueChange, type RecordOperation } from './operations';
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
    private readonly store: Pick<RecordStore, 'module' | 'identity' | 'now' | 'newId'>,
    tx: SqlExecutor,
  ) {
    super(tx);
  }

  async createRecord(given: NewRecord): Promise<StoredRecord> {
    const { module, identity, now, newId } = this.store;
    const kind = module.kinds[given.type];
    if (!kind) throw new StoreValidationError(`type inconnu : ${given.type}`);
    if (!given.school_id || !given.classroom_id) throw new StoreValidationError('ecole et classe obligatoires');
    if (kind.ofPupil && !given.student_id) throw new StoreValidationError('eleve obligatoire');
    if (given.remplace_id) {
      const replaced = await this.#correctedBy(given, given.remplace_id);
      // nobody else ever saw what the backend refused, and nothing else would send it again: it takes the correction
      if (replaced.record.version_serveur === null && replaced.queued[0]?.etat === 'refusee')
        return this.#write(replaced, {
          donnees: given.donnees,
          ressource_version: given.ressource_version ?? null,
        });
    }
    const time = now();
    const record: StoredRecord = {
      id: given.id ?? newId(),
      type: given.type,
      nature: kind.nature,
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
    const columns = Object.keys(record);
    await this.sql.batch([
      [
        `INSERT INTO enregistrements (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
        Object.values({ ...record, donnees: JSON.stringify(record.donnees), supprime: 0 }),
      ],
      ...queueChange(this.store, 'creer', record, []),
    ]);
    return record;
  }

  /** Replaces the whole content; `deleted` withdraws the record or brings it back. */
  async updateRecord(id: string, donnees: JsonMap, deleted?: boolean): Promise<StoredRecord> {
    const known = await this.#find(id);
    if (!known) throw new StoreValidationError('enregistrement inconnu');
    const { type, supprime } = known.record;
    if (this.store.module.kinds[type]?.nature !== 'document')
      throw new StoreValidationError("un enregistrement d'historique ne se modifie pas : creer une correction");
    return this.#write(known, { donnees, supprime: deleted ?? supprime });
  }

  async #correctedBy(given: NewRecord, id: string): Promise<Known> {
    const replaced = await this.#find(id);
    if (!replaced) throw new StoreValidationError('enregistrement remplace inconnu');
    const { type, classroom_id, student_id } = replaced.record;
    if (type !== given.type || classroom_id !== given.classroom_id || student_id !== (given.student_id ?? null))
      throw new StoreValidationError('une correction doit porter sur le meme type, la meme classe et le meme eleve');
    return replaced;
  }

  async #find(id: string): Promise<Known | undefined> {
    const [rows = [], queued = []] = await this.sql.read([
      ['SELECT * FROM enregistrements WHERE id = ?', [id]],
      ['SELECT * FROM operations WHERE enregistrement_id = ? ORDER BY ordre', [id]],
    ]);
    const [row] = rows as unknown as RecordRow[];
    return row && { record: recordOfRow(row), queued: queued as unknown as RecordOperation[] };
  }

  async #write({ record: before, queued }: Known, changes: Partial<StoredRecord>): Promise<StoredRecord> {
    const etat_local = before.etat_local === 'nouveau' ? 'nouveau' : 'modifie';
    const record: StoredRecord = { ...before, ...changes, etat_local, maj_le: this.store.now() };
    const { id, donnees, ressource_version, supprime, maj_le } = record;
    await this.sql.batch([
      [
        `UPDATE enregistrements SET donnees = ?, ressource_version = ?, supprime = ?, etat_local = ?, maj_le = ?
         WHERE id = ?`,
        [JSON.stringify(donnees), ressource_version, Number(supprime), etat_local, maj_le, id],
      ],
      ...queueChange(this.store, 'modifier', record, queued),
    ]);
    return record;
  }
}

interface Known {
  readonly record: StoredRecord;
  /** Its operations, in their order. */
  readonly queued: readonly RecordOperation[];
}
