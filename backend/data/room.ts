import { Refusal } from '../http/refusal';
import { isObject } from '../http/shapes';
import type { Data } from './data';
import { ownersOf } from './owners';
import type { Change } from './tables';

/**
 * About as many bytes of memory, for all of it is read at each start. The marks of ten classes of 70 pupils take 26 million
 * a year, their sheets and documents less: no teacher meets the end within ten years.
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
    const size = sizeOf(row);
    this.#sizes.set(row, size);
    return size;
  }
}

/** Lists and objects take room too, also empty ones: as text they would be twenty times smaller than in memory. */
function sizeOf(value: unknown): number {
  if (typeof value === 'string') return value.length;
  if (!isObject(value)) return 0;
  return Object.entries(value).reduce((sum, [name, one]) => sum + 8 + name.length + sizeOf(one), 56);
}
