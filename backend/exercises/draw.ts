import { drawBelow } from '../../src/core/random';
import { seededRandom } from '../../src/platform/simulated/seededRandom';

/** Draws the same values for the same name: an exercise is the same each time that it is asked for. */
export class Draw {
  readonly #random;
  constructor(name: string) {
    let seed = 7;
    for (const letter of name) seed = (seed * 31 + letter.codePointAt(0)!) % 1_000_003;
    this.#random = seededRandom(seed);
  }

  /** From `least` to `most`, both included. */
  number = (least: number, most: number): number => least + drawBelow(this.#random, Math.max(1, most - least + 1));
  one = <T>(items: readonly T[]): T => items[drawBelow(this.#random, items.length)]!;

  some<T>(items: readonly T[], count: number): T[] {
    const places = new Set<number>();
    while (places.size < Math.min(count, items.length)) places.add(drawBelow(this.#random, items.length));
    return [...places].map((place) => items[place]!);
  }
  shuffled = <T>(items: readonly T[]): T[] => this.some(items, items.length);

  /** Drawn again and again until one passes; after many trials the last one. */
  until<T>(make: () => T, passes: (value: T) => boolean): T {
    let value = make();
    for (let trial = 0; trial < 200 && !passes(value); trial++) value = make();
    return value;
  }

  /** That many, no two alike. */
  several<T>(count: number, make: () => T): T[] {
    const found = new Map<string, T>();
    for (let trial = 0; trial < count * 20 && found.size < count; trial++) {
      const value = make();
      found.set(JSON.stringify(value), value);
    }
    return [...found.values()];
  }
}
