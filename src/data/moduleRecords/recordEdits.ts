import type { JsonMap } from '../json';
import type { SqlExecutor } from '../sql';
import { StoreValidationError } from '../storeErrors';
import { recordPayload, type RecordOperation } from './operations';
import { RecordReader, type StoredRecord } from './recordReader';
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
      const refused = await this.#replacedIfRefused(given, given.remplace_id);
      if (refused)
        return this.#write(
          { ...refused, donnees: given.donnees, ressource_version: given.ressource_version ?? null },
          'creer',
        );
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
    await this.sql.execute(
      `INSERT INTO enregistrements (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
      Object.values({ ...record, donnees: JSON.stringify(record.donnees), supprime: 0 }),
    );
    await this.#enqueue('creer', record);
    return record;
  }

  /** Replaces the whole content; `deleted` withdraws the record or brings it back. */
  async updateRecord(id: string, donnees: JsonMap, deleted?: boolean): Promise<StoredRecord> {
    const record = await this.getRecord(id);
    if (!record) throw new StoreValidationError('enregistrement inconnu');
    if (this.store.module.kinds[record.type]?.nature !== 'document')
      throw new StoreValidationError("un enregistrement d'historique ne se modifie pas : creer une correction");
    return this.#write({ ...record, donnees, supprime: deleted ?? record.supprime }, 'modifier');
  }

  /**
   * Checks what is corrected. A record that the backend refused was never seen by anyone: it takes the correction
   * itself, since nothing else would ever send it again.
   */
  async #replacedIfRefused(given: NewRecord, id: string): Promise<StoredRecord | undefined> {
    const replaced = await this.getRecord(id);
    if (!replaced) throw new StoreValidationError('enregistrement remplace inconnu');
    const { type, classroom_id, student_id, version_serveur } = replaced;
    if (type !== given.type || classroom_id !== given.classroom_id || student_id !== (given.student_id ?? null))
      throw new StoreValidationError('une correction doit porter sur le meme type, la meme classe et le meme eleve');
    const [first] = await this.#queuedFor(id);
    return version_serveur === null && first?.etat === 'refusee' ? replaced : undefined;
  }

  async #write(changed: StoredRecord, type: RecordOperation['type']): Promise<StoredRecord> {
    const record: StoredRecord = {
      ...changed,
      etat_local: changed.etat_local === 'nouveau' ? 'nouveau' : 'modifie',
      maj_le: this.store.now(),
    };
    const { id, donnees, ressource_version, supprime, etat_local, maj_le } = record;
    await this.sql.execute(
      `UPDATE enregistrements SET donnees = ?, ressource_version = ?, supprime = ?, etat_local = ?, maj_le = ?
       WHERE id = ?`,
      [JSON.stringify(donnees), ressource_version, Number(supprime), etat_local, maj_le, id],
    );
    await this.#enqueue(type, record);
    return record;
  }

  #queuedFor(id: string): Promise<RecordOperation[]> {
    return this.sql.query<RecordOperation>('SELECT * FROM operations WHERE enregistrement_id = ? ORDER BY ordre', [id]);
  }

  /** An operation carries the whole record, so one that never left, or that was refused, takes the new content. */
  async #enqueue(type: RecordOperation['type'], record: StoredRecord): Promise<void> {
    const { now, newId } = this.store;
    const payload = JSON.stringify(recordPayload(record));
    const queued = await this.#queuedFor(record.id);
    const [first, last] = [queued[0], queued.at(-1)];
    const time = now();
    if (first?.etat === 'refusee')
      await this.sql.batch([
        // under a new identifier: the refused one may still be on its way a second time
        [
          `UPDATE operations SET op_id = ?, donnees = ?, etat = 'en_attente', message = NULL, reponse = NULL,
           tentatives = 0, maj_le = ? WHERE ordre = ?`,
          [newId('OP'), payload, time, first.ordre],
        ],
        ['DELETE FROM operations WHERE enregistrement_id = ? AND ordre > ?', [record.id, first.ordre]],
      ]);
    else if (last?.etat === 'en_attente' && last.tentatives === 0)
      await this.sql.execute('UPDATE operations SET donnees = ?, maj_le = ? WHERE ordre = ?', [
        payload,
        time,
        last.ordre,
      ]);
    else
      await this.sql.execute(
        `INSERT INTO operations (op_id, enregistrement_id, type, donnees, version_attendue, apres_op, cree_le, maj_le)
         VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
        [
          newId('OP'),
          record.id,
          type,
          payload,
          type === 'modifier' && !last ? (record.version_serveur ?? 0) : null,
          last?.op_id ?? null,
          time,
          time,
        ],
      );
  }
}
