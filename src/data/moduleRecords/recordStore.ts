import type { Clock } from '../../core/clock';
import { sha256 } from '../../core/digest';
import { newLocalId, type Random } from '../../core/random';
import { identityFileTag, openIdentityDatabase } from '../identityDatabases';
import type { SqlDatabase, SqlDatabases } from '../sql';
import type { RecordModule } from './modules';
import { RecordEdits } from './recordEdits';
import { RecordReader } from './recordReader';
import { recordSchema } from './schema';

interface Surroundings {
  readonly clock: Clock;
  readonly random: Random;
  /** Told of every edit, once it is written. */
  readonly edited?: () => void;
}

/** The records of one module on this phone, with the queue of changes that wait to be sent. */
export class RecordStore extends RecordReader {
  constructor(
    readonly db: SqlDatabase,
    readonly module: RecordModule,
    readonly identity: string,
    private readonly around: Surroundings,
  ) {
    super(db);
  }

  /** Everything that `work` creates and changes is written together, or nothing of it; what it reads, it reads there. */
  async edit<T>(work: (records: RecordEdits) => Promise<T>): Promise<T> {
    const result = await this.db.transaction((tx) => work(new RecordEdits(this, tx)));
    this.around.edited?.();
    return result;
  }

  /** All that wait to be sent, and those of them that wait for the teacher. */
  async countOperations(): Promise<{ pending: number; problems: number }> {
    const [counts] = await this.db.query<{ pending: number; problems: number }>(
      "SELECT COUNT(*) AS pending, COUNT(CASE WHEN etat != 'en_attente' THEN 1 END) AS problems FROM operations",
    );
    return counts!;
  }

  nowStamp = (): string => this.around.clock.now().toISOString();
  newId = (prefix = this.module.idPrefix): string => newLocalId(this.around.random, `${prefix}-`, 12);
  /** Of a record that there is only once under a name: two phones that make it apart make the same one. */
  idOf = async (name: string): Promise<string> => `${this.module.idPrefix}-${(await sha256(name)).slice(0, 24)}`;
}

export const recordStoreFileName = async ({ filePrefix }: RecordModule, identity: string): Promise<string> =>
  `${filePrefix}${await identityFileTag(identity)}.db`;

export async function openRecordStore(
  databases: SqlDatabases,
  module: RecordModule,
  identity: string,
  around: Surroundings,
): Promise<RecordStore> {
  const name = await recordStoreFileName(module, identity);
  const { db } = await openIdentityDatabase(databases, name, identity, recordSchema);
  return new RecordStore(db, module, identity, around);
}
