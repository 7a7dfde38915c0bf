import { Refusal } from '../http/refusal';
import type { Data } from './data';
import { ownersOf } from './owners';
import type { Change } from './tables';

/**
 * In characters: more than ten years of ten classes with 70 pupils, whose marks are 20 million a year, and as much again
 * for the documents that go to the direction. All of it is read at each start.
 */
const mostOfAccount = 500_000_000;

/** What each account may keep has an end, so that no phone fills the backend of all others. */
export class Room {
  /** What an account had when it was last counted, with all that it wrote since: it has no more. */
  readonly #atMost = new Map<string, number>();
  readonly #sizes = new WeakMap<object, number>();

  constructor(
    private readonly data: Data,
    private readonly most = mostOfAccount,
  ) {}

  require(account: string, changes: readonly Change[]): void {
    const written = changes.reduce((sum, [, , row]) => sum + this.#sizeOf(row), 0);
    const atMost = (this.#atMost.get(account) ?? 0) + written;
    const size = atMost > this.most ? this.#count(account) : atMost;
    this.#atMost.set(account, size);
    if (size > this.most)
      throw new Refusal(
        "Votre espace sur le serveur est plein : rien n'a été enregistré. Écrivez au service client (« Réglages », « Nous contacter »).",
        'ESPACE_PLEIN',
        // With another status phones would give up the change that they sent, and then the next one.
        507,
      );
  }

  #count(account: string): number {
    let size = 0;
    for (const [table, key, row] of this.data.everything())
      if (row && ownersOf(this.data, table, key, row)[0] === account) size += this.#sizeOf(row);
    return size;
  }

  /** Rows are never altered: each is measured once. */
  #sizeOf(row: object | null): number {
    if (!row) return 0;
    const known = this.#sizes.get(row);
    if (known !== undefined) return known;
    const size = JSON.stringify(row).length;
    this.#sizes.set(row, size);
    return size;
  }
}
