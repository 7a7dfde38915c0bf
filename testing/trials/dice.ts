import { seededRandom } from '../../src/platform/simulated/seededRandom';

/** Every choice of a trial, drawn from its seed. */
export class Dice {
  readonly #random;
  constructor(seed: number) {
    this.#random = seededRandom(seed);
  }

  /** A whole number from 0 to below the limit. */
  below(limit: number): number {
    const [a, b, c] = this.#random.bytes(3);
    return ((a! << 16) | (b! << 8) | c!) % limit;
  }
  pick<T>(list: readonly T[]): T | undefined {
    return list.length > 0 ? list[this.below(list.length)] : undefined;
  }
  /** One of the names; each comes as often as its number says. */
  weighted<Name extends string>(weights: Readonly<Record<Name, number>>): Name {
    const entries = Object.entries(weights) as [Name, number][];
    let left = this.below(entries.reduce((sum, [, weight]) => sum + weight, 0));
    return entries.find(([, weight]) => (left -= weight) < 0)![0];
  }
}
