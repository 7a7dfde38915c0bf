import { requireIdentity } from '../api/deviceIdentity';
import { isWithin, type Clock } from '../core/clock';
import { sha256 } from '../core/digest';
import { isDamaged, type Row, type SqlDatabase, type SqlDatabases, type SqlExecutor, type Statement } from './sql';
import { StoreError } from './storeErrors';

/** How a store's file is made and brought up to date. Its tables include `meta` (`cle`, `valeur`). */
export interface Schema {
  readonly version: number;
  create(tx: SqlExecutor): Promise<void>;
  /** From every version that teachers have had before. */
  upgrade?(tx: SqlExecutor, from: number): Promise<void>;
  atEachOpening?(tx: SqlExecutor): Promise<void>;
  /**
   * Indexes and triggers, each from `CREATE` on as SQLite keeps it: where a file has another text, this one takes its place.
   * They save time or downloads: a phone without room for them opens its store all the same.
   */
  readonly indexes?: readonly string[];
  /** The tables whose rows go on in another file where this one is damaged, as far as they can be read. */
  readonly kept: readonly string[];
  /** Changes what was read of a damaged file; `torn` are the tables of which a part is lost. */
  mend?(kept: KeptRows, torn: ReadonlySet<string>): void;
  /** Opens the file of a newer application; without it such a file is refused. */
  openNewer?(tx: SqlExecutor, version: number): Promise<void>;
}

/** By table. */
export type KeptRows = Record<string, readonly Row[]>;

/** Names a file after its owner without telling who it is. */
export async function identityFileTag(identity: string): Promise<string> {
  requireIdentity(identity);
  return `identite.${await sha256(identity)}`;
}

export interface IdentityDatabase {
  readonly db: SqlDatabase;
  readonly fileName: string;
  /** It has just taken the place of a damaged one. */
  readonly isReplaced: boolean;
}

/**
 * Opens a store that belongs to one device identity. A damaged file is set aside as it is: another takes its place with all
 * that can be read; the rest comes from the backend. `damaged`: the file that was in use.
 */
export async function openIdentityDatabase(
  databases: SqlDatabases,
  name: string,
  identity: string,
  schema: Schema,
  damaged?: string,
): Promise<IdentityDatabase> {
  const files = await databases.list();
  const names = [name];
  const next = () => name.replace(/\.db$/, () => `.${names.length + 1}.db`);
  while (files.includes(next())) names.push(next());
  if (names.at(-1) !== damaged)
    try {
      return await openLast(databases, names, identity, schema);
    } catch (failure) {
      if (!isDamaged(failure)) throw failure;
    }
  return openLast(databases, [...names, next()], identity, schema);
}

/**
 * The last one of the files; those before it are damaged. Its owner is checked before anything is changed, and creation or
 * upgrade commits together with the new version: a file that is refused stays as it was.
 */
async function openLast(
  databases: SqlDatabases,
  names: readonly string[],
  identity: string,
  schema: Schema,
): Promise<IdentityDatabase> {
  const [before, fileName] = [names.at(-2), names.at(-1)!];
  const db = await databases.open(fileName);
  let isNew = false;
  try {
    await db.transaction(async (tx) => {
      const [{ user_version: from } = { user_version: 0 }] = await tx.query<{ user_version: number }>(
        'PRAGMA user_version',
      );
      if (from > 0 && (await ownerOf(tx)) !== identity)
        throw new StoreError("cette base appartient a une autre identite d'appareil", 'identite');
      if (from === schema.version) return schema.atEachOpening?.(tx);
      if (from > schema.version && schema.openNewer) return schema.openNewer(tx, from);
      if (from > 0) {
        if (from > schema.version || !schema.upgrade)
          throw new StoreError("cette base vient d'une autre version de l'application", 'version');
        await schema.upgrade(tx, from);
      } else {
        isNew = true;
        await schema.create(tx);
        await tx.execute("INSERT INTO meta (cle, valeur) VALUES ('device_id', ?)", [identity]);
        if (before) await tx.batch(await readKept(databases, before, schema));
      }
      await tx.execute(`PRAGMA user_version = ${schema.version}`);
    });
    await renewIndexes(db, schema.indexes ?? []).catch(console.warn);
  } catch (error) {
    await db.close().catch(() => {});
    if (isNew && before) await databases.delete(fileName).catch(() => {}); // on a full phone the damaged one serves on
    throw error;
  }
  return { db, fileName, isReplaced: isNew && before !== undefined };
}

async function renewIndexes(db: SqlDatabase, wanted: readonly string[]): Promise<void> {
  const kept = new Set((await db.query('SELECT sql FROM sqlite_master')).map(({ sql }) => sql));
  const statements = wanted
    .filter((sql) => !kept.has(sql))
    .flatMap((sql): Statement[] => {
      const [, kind, name] = /^CREATE (INDEX|TRIGGER) (\w+)/.exec(sql)!;
      return [[`DROP ${kind} IF EXISTS ${name}`], [sql]];
    });
  if (statements.length > 0) await db.batch(statements);
}

/** What puts the rows of a damaged file into another: all that can still be read. */
async function readKept(databases: SqlDatabases, name: string, schema: Schema): Promise<Statement[]> {
  const db = await databases.open(name, { readOnly: true }).catch(() => undefined);
  if (!db) return [];
  try {
    const kept: KeptRows = {};
    const torn = new Set<string>();
    for (const table of schema.kept) {
      const { rows, areAll } = await readableRows(db, table);
      kept[table] = rows;
      if (!areAll) torn.add(table);
    }
    schema.mend?.(kept, torn);
    return Object.entries(kept).flatMap(([table, rows]) => insertion(table, rows));
  } finally {
    await db.close();
  }
}

/** One statement for all: a year has thousands of marks. */
function insertion(table: string, rows: readonly Row[]): Statement[] {
  if (rows.length === 0) return [];
  const columns = Object.keys(rows[0]!);
  const values = JSON.stringify(rows.map((row) => columns.map((name) => row[name])));
  const sql = `INSERT OR IGNORE INTO ${table} (${columns.join(', ')})
    SELECT ${columns.map((_, at) => `value ->> ${at}`).join(', ')} FROM json_each(?)`;
  return [[sql, [values]]];
}

/** From the first row up to the damage, and back to it from the last one: many at a time, those beside it singly. */
async function readableRows(
  db: SqlDatabase,
  table: string,
): Promise<{ readonly rows: readonly Row[]; readonly areAll: boolean }> {
  const rows = new Map<number, Row>();
  let areAll = true;
  for (const [order, beyond] of [
    ['ASC', '>'],
    ['DESC', '<'],
  ]) {
    let last: number | undefined;
    let count = 500;
    while (count > 0) {
      const from = last === undefined ? '' : `WHERE rowid ${beyond} ${last}`;
      const sql = `SELECT rowid AS "at", * FROM ${table} ${from} ORDER BY rowid ${order} LIMIT ${count}`;
      const found = await db.query<Row & { at: number }>(sql).catch(() => undefined);
      const news = found?.filter(({ at }) => !rows.has(at)) ?? [];
      for (const { at, ...row } of news) rows.set((last = at), row);
      if (!found) {
        areAll = false;
        count = count > 1 ? 1 : 0;
      } else if (news.length < count) count = 0;
    }
  }
  return { rows: [...rows.values()], areAll };
}

export async function ownerOf(db: SqlExecutor): Promise<string | undefined> {
  const [row] = await db.query<{ valeur: string | null }>("SELECT valeur FROM meta WHERE cle = 'device_id'");
  return row?.valeur ?? undefined;
}

/** One opening per identity, shared by all who ask. A failed one is forgotten, so that the next call tries again. */
export class SharedOpenings<T> {
  readonly #openings = new Map<string, Promise<T>>();
  constructor(private readonly openOne: (identity: string) => Promise<T>) {}

  forget(identity: string): void {
    this.#openings.delete(identity);
  }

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

  /** What was opened serves no longer. */
  forget(): void {
    this.#value = undefined;
  }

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
