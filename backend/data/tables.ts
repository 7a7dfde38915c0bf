/** What one request changed: `[table, key, row]`, the row `null` where it was removed. */
export type Change = readonly [table: string, key: string, row: object | null];

/** All changes of a piece of work are kept, or none. Pieces may be nested, but never wait: others would slip in. */
export class Transactions {
  #undo: (() => void)[] = [];
  #changes: Change[] = [];
  #depth = 0;
  #accounts: readonly string[] | undefined;

  constructor(
    private readonly keep: (changes: readonly Change[], accounts: readonly string[] | undefined) => void,
    private readonly check: (change: Change, accounts: readonly string[]) => void,
  ) {}

  /** With `accounts`, rows of others can't be changed. */
  run<T>(work: () => T, accounts = this.#accounts): T {
    const around = this.#accounts;
    this.#accounts = accounts;
    const undoFrom = this.#undo.length;
    const changesFrom = this.#changes.length;
    this.#depth++;
    try {
      const result = work();
      if (this.#depth === 1 && this.#changes.length > 0) this.keep(this.#changes, accounts);
      return result;
    } catch (error) {
      for (const undo of this.#undo.splice(undoFrom).reverse()) undo();
      this.#changes.length = changesFrom;
      throw error;
    } finally {
      this.#accounts = around;
      this.#depth--;
      if (this.#depth === 0) {
        this.#undo = [];
        this.#changes = [];
      }
    }
  }

  add(change: Change, undo: () => void): void {
    if (this.#depth === 0) throw new Error(`${change[0]} changed outside of a transaction`);
    this.#changes.push(change);
    this.#undo.push(undo);
  }

  /** Called with the row as it was and as it has become. */
  requireOwn(change: Change): void {
    if (this.#accounts) this.check(change, this.#accounts);
  }
}

/** Rows by key, in the order in which they were added. A row is never altered, only replaced. */
export class Table<Row extends object> {
  readonly #rows = new Map<string, Row>();

  constructor(
    readonly name: string,
    private readonly transactions: Transactions,
    /** Called for whatever comes, goes or takes the place of another. */
    private readonly onReplaced: (before: Row | undefined, row: Row | null) => void,
  ) {}

  get = (key: string): Row | undefined => this.#rows.get(key);
  has = (key: string): boolean => this.#rows.has(key);
  entries = (): IterableIterator<[string, Row]> => this.#rows.entries();
  all = (): Row[] => [...this.#rows.values()];

  where(test: (row: Row) => boolean): Row[] {
    const found: Row[] = [];
    for (const row of this.#rows.values()) if (test(row)) found.push(row);
    return found;
  }

  /** Of the rows that pass, only the last few stay. */
  keepLast(count: number, test: (row: Row) => boolean): void {
    const keys = [...this.#rows].flatMap(([key, row]) => (test(row) ? key : []));
    for (const key of keys.slice(0, -count)) this.delete(key);
  }

  set(key: string, row: Row): Row {
    this.#change(key, row);
    return row;
  }

  delete(key: string): void {
    if (this.#rows.has(key)) this.#change(key, null);
  }

  /** Takes over what was kept earlier. */
  load(key: string, row: Row | null): void {
    this.onReplaced(this.#rows.get(key), row);
    if (row) this.#rows.set(key, row);
    else this.#rows.delete(key);
  }

  #change(key: string, row: Row | null): void {
    const before = this.#rows.get(key) ?? null;
    this.transactions.requireOwn([this.name, key, before]);
    this.transactions.add([this.name, key, row], () => this.load(key, before));
    this.load(key, row);
    this.transactions.requireOwn([this.name, key, row]);
  }
}
