import { requireIdentity } from '../api/deviceIdentity';
import { isWithin, type Clock } from '../core/clock';
import { sha256 } from '../core/digest';
import type { SqlDatabase, SqlDatabases, SqlExecutor, Statement } from './sql';
import { StoreError } from './storeErrors';

/** How a store's file is made and brought up to date. Its tables include `meta` (`cle`, `valeur`). */
export interface Schema {
  readonly version: number;
  create(tx: SqlExecutor): Promise<void>;
  upgrade(tx: SqlExecutor, from: number): Promise<void>;
  atEachOpening?(tx: SqlExecutor): Promise<void>;
  /** They only save time: a phone without room for them opens its store all the same. */
  readonly indexes?: readonly string[];
  /** Opens the file of a newer application; without it such a file is refused. */
  openNewer?(tx: SqlExecutor, version: number): Promise<void>;
}

/** Names a file after its owner without telling who it is. */
export async function identityFileTag(identity: string): Promise<string> {
  requireIdentity(identity);
  return `identite.${await sha256(identity)}`;
}

/**
 * Opens a store that belongs to one device identity. The owner is checked before anything is changed, and creation or
 * upgrade commits together with the new version: a file that is refused stays as it was.
 */
export async function openIdentityDatabase(
  databases: SqlDatabases,
  name: string,
  identity: string,
  schema: Schema,
): Promise<SqlDatabase> {
  const db = await databases.open(name);
  try {
    await db.transaction(async (tx) => {
      const [{ user_version: from } = { user_version: 0 }] = await tx.query<{ user_version: number }>(
        'PRAGMA user_version',
      );
      if (from > 0 && (await ownerOf(tx)) !== identity)
        throw new StoreError("cette base appartient a une autre identite d'appareil", 'identite');
      if (from > schema.version && schema.openNewer) return schema.openNewer(tx, from);
      if (from > schema.version)
        throw new StoreError("cette base vient d'une version plus recente de l'application", 'version');
      if (from === schema.version) return schema.atEachOpening?.(tx);
      if (from > 0) await schema.upgrade(tx, from);
      else {
        await schema.create(tx);
        await tx.execute("INSERT INTO meta (cle, valeur) VALUES ('device_id', ?)", [identity]);
      }
      await tx.execute(`PRAGMA user_version = ${schema.version}`);
    });
    await db.batch((schema.indexes ?? []).map((sql): Statement => [sql])).catch(() => {});
  } catch (error) {
    await db.close().catch(() => {});
    throw error;
  }
  return db;
}

export async function ownerOf(db: SqlExecutor): Promise<string | undefined> {
  const [row] = await db.query<{ valeur: string | null }>("SELECT valeur FROM meta WHERE cle = 'device_id'");
  return row?.valeur ?? undefined;
}

/** One opening per identity, shared by all who ask. A failed one is forgotten, so that the next call tries again. */
export class SharedOpenings<T> {
  readonly #openings = new Map<string, Promise<T>>();
  constructor(private readonly openOne: (identity: string) => Promise<T>) {}

  open(identity: string): Promise<T> {
    const known = this.#openings.get(identity);
    if (known) return known;
    const opening = this.openOne(identity).catch((error: unknown) => {
      this.#openings.delete(identity);
      throw error instanceof StoreError
        ? error
        : new StoreError(error instanceof Error ? error.message : String(error), 'ouverture');
    });
    this.#openings.set(identity, opening);
    return opening;
  }
}

const RETRY_AFTER = 10_000;

/** A store that screens ask for again and again: after a failure it is left alone for a while, unless a write needs it. */
export class PatientOpening<T> {
  #value: T | undefined;
  #inFlight: Promise<T | undefined> | undefined;
  #failedAt = -Infinity;
  /** `open` gives nothing where the store cannot be opened now. */
  constructor(
    private readonly open: () => Promise<T | undefined>,
    private readonly clock: Clock,
  ) {}

  async get(force = false): Promise<T | undefined> {
    if (this.#value !== undefined) return this.#value;
    if (!force && !this.#inFlight && isWithin(RETRY_AFTER, this.#failedAt, this.clock)) return undefined;
    const opening = (this.#inFlight ??= this.open());
    const value = await opening;
    if (this.#inFlight === opening) this.#inFlight = undefined;
    if (value === undefined) this.#failedAt = this.clock.now().getTime();
    else this.#value = value;
    return value;
  }
}
