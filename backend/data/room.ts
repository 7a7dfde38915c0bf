import { getHeapStatistics } from 'node:v8';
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
/** In memory a row takes up to twice what it counts; a start needs some more, and so does every request. */
const mostOfAll = getHeapStatistics().heap_size_limit / 4;

/** What each account may keep has an end, and what all keep together: a backend without memory ends for everybody. */
export class Room {
  #all = 0;
  /** What an account had when it was last counted, with all that it wrote since: it has no more. */
  readonly #atMost = new Map<string, number>();
  readonly #sizes = new WeakMap<object, number>();

  constructor(
    private readonly data: Data,
    private readonly most = mostOfAccount,
    private readonly mostTogether = mostOfAll,
  ) {}

  replaced(before: object | undefined, row: object | null): void {
    this.#all += sizeOf(row) - sizeOf(before);
  }

  require(account: string, changes: readonly Change[]): void {
    const written = changes.reduce((sum, [, , row]) => sum + this.#sizeOf(row), 0);
    const atMost = (this.#atMost.get(account) ?? 0) + written;
    const size = atMost > this.most ? this.#count(account) : atMost;
    this.#atMost.set(account, size);
    if (size > this.most) throw isFull('Votre espace sur le serveur est plein');
    if (this.#all > this.mostTogether && written > 0) throw isFull('Le serveur est plein');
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

const isFull = (what: string) =>
  new Refusal(
    `${what} : rien n'a été enregistré. Écrivez au service client (« Réglages », « Nous contacter »).`,
    'ESPACE_PLEIN',
    // With another status phones would give up the change that they sent, and then the next one.
    507,
  );

/** Lists and objects take room too, also empty ones: as text they would be twenty times smaller than in memory. */
function sizeOf(value: unknown): number {
  if (typeof value === 'string') return value.length;
  if (!isObject(value)) return 0;
  return Object.entries(value).reduce((sum, [name, one]) => sum + 8 + name.length + sizeOf(one), 56);
}
