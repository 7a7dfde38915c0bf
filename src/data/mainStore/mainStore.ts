import type { Clock } from '../../core/clock';
import type { Random } from '../../core/random';
import { identityFileTag, openIdentityDatabase, type IdentityDatabase, type Schema } from '../identityDatabases';
import { Missing } from '../missing';
import type { SqlDatabase, SqlDatabases, SqlExecutor, SqlValue } from '../sql';
import { isFullPhone, StoreError } from '../storeErrors';
import { remadeQueue } from './remadeQueue';
import { mainSchema } from './schema';

/**
 * The teacher's schools, classes, pupils, marks and appreciations on this phone, with the queue of changes that wait to
 * be sent. What is done with it lies beside: `reading`, `schoolEdits`, `pupilEdits`, `markEdits`, `downloads`, `queue`.
 */
export class MainStore {
  readonly db: SqlDatabase;
  readonly fileName: string;
  /** The file before was damaged: the backend has what this one lacks. */
  readonly isReplaced: boolean;
  constructor(
    { db, fileName, isReplaced }: IdentityDatabase,
    readonly identity: string,
    readonly random: Random,
    private readonly clock: Clock,
    /** What the backend has and found no room here. */
    readonly missing = new Missing(),
  ) {
    this.db = db;
    this.fileName = fileName;
    this.isReplaced = isReplaced;
  }

  /** The time as the store writes it. */
  now(): string {
    return this.clock.now().toISOString();
  }

  readonly #settled = new Map<string, number>();
  readonly #downloaded = new Map<string, number>();
  #moments = 0;

  /**
   * Call it before asking the backend for something, and hand the answer's saving what it gave: an answer that was on
   * its way while a change was sent would bring the old value back.
   */
  beginDownload(): number {
    return ++this.#moments;
  }

  /** A change of the record was settled with the backend: called inside the transaction that does it. */
  noteSettled(key: string): void {
    this.#settled.set(withoutYear(key), ++this.#moments);
  }

  settledSince(key: string, begun: number): boolean {
    return (this.#settled.get(withoutYear(key)) ?? 0) > begun;
  }

  /**
   * Writes a download and the time of its success; one that began before another already stored is left out. What is long
   * comes in `parts` before the rest, each a transaction of its own: the teacher's work passes between them.
   */
  async saveDownload(
    scope: string,
    begun: number,
    write: (tx: SqlExecutor) => Promise<void>,
    parts: readonly ((tx: SqlExecutor) => Promise<void>)[] = [],
  ): Promise<void> {
    const finish = async (tx: SqlExecutor) => {
      await write(tx);
      await this.markSynced(tx, scope);
      this.#downloaded.set(scope, begun);
    };
    try {
      for (const part of [...parts, finish])
        await this.db.transaction(
          async (tx) => {
            if ((this.#downloaded.get(scope) ?? 0) <= begun) await part(tx);
          },
          { givesWay: true },
        );
      // an edit that went to the backend alone is not in an answer asked for before
      if (!this.settledSince(scope, begun)) this.missing.found(scope);
    } catch (failure) {
      if (isFullPhone(failure)) this.missing.note(scope);
      throw failure;
    }
  }

  async markSynced(tx: SqlExecutor, scope: string): Promise<void> {
    await tx.execute('INSERT OR REPLACE INTO synchronisations (portee, derniere_reussite) VALUES (?, ?)', [
      scope,
      this.now(),
    ]);
  }

  /** The last successful download of `ecoles`, `ecole:<school>` or `notes:<class>|<year>`. */
  async lastSyncOf(scope: string): Promise<Date | undefined> {
    const [row] = await this.db.query<{ derniere_reussite: string }>(
      'SELECT derniere_reussite FROM synchronisations WHERE portee = ?',
      [scope],
    );
    return dateOf(row?.derniere_reussite);
  }
}

/** The year of a class may be corrected while an answer is on its way: its marks are the same ones under both. */
const withoutYear = (key: string): string => key.replace(/\|[^|]*/, '');

/** The moment of a stored text; nothing where it is missing or no date. */
export function dateOf(text: unknown): Date | undefined {
  const date = new Date(typeof text === 'string' ? text : Number.NaN);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

export const mainStoreFileName = async (identity: string): Promise<string> =>
  `classes_${await identityFileTag(identity)}.db`;

/** A file that was in use until it was found damaged. */
export interface DamagedFile {
  readonly name: string;
  /** The backend can be reached, and give what is lost. */
  readonly canBeFilled: boolean;
}

export async function openMainStore(
  databases: SqlDatabases,
  identity: string,
  { clock, random, missing }: { clock: Clock; random: Random; missing?: Missing },
  damaged?: DamagedFile,
): Promise<MainStore> {
  const name = await mainStoreFileName(identity);
  const mend: Schema['mend'] = (kept, torn) => {
    const lacksPupils = ['ecoles', 'classes', 'eleves'].some((table) => torn.has(table));
    if (lacksPupils && damaged && !damaged.canBeFilled)
      throw new StoreError('une liste incomplete ne remplace pas celle qui est abimee'); // pupils would be typed again
    // what was received whole before is no longer
    const lost = [
      ...(lacksPupils ? ['ecole'] : []),
      ...(torn.has('notes') || torn.has('appreciations') ? ['notes'] : []),
    ];
    const isWhole = (scope: SqlValue | undefined) => !lost.some((start) => String(scope).startsWith(start));
    kept['synchronisations'] = kept['synchronisations']!.filter(({ portee }) => isWhole(portee));
    kept['meta'] = kept['meta']!.filter(({ cle }) => isWhole(cle));
    if (torn.has('operations')) kept['operations'] = remadeQueue(kept, random, clock.now().toISOString());
  };
  const opened = await openIdentityDatabase(databases, name, identity, { ...mainSchema, mend }, damaged?.name);
  return new MainStore(opened, identity, random, clock, missing);
}
