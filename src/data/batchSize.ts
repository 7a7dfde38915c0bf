import type { Clock } from '../core/clock';
import { TimeoutError } from '../core/errors';

const full = 100;

/**
 * How many operations leave together. A very slow network does not carry a hundred of them, and their answers, in the
 * time that a request has: sent again and again, they would never arrive. Fewer leave then, and more as they pass.
 */
export class BatchSize {
  #current = full;
  constructor(private readonly clock: Clock) {}

  get current(): number {
    return this.#current;
  }

  /** Gives nothing where so many took too long, and fewer are worth sending at once. */
  async send<T>(count: number, exchange: () => Promise<T>): Promise<T | undefined> {
    const begun = this.clock.now().getTime();
    try {
      const answer = await exchange();
      if (this.clock.now().getTime() - begun < 4000) this.#current = Math.min(full, this.#current * 2);
      return answer;
    } catch (failure) {
      if (!(failure instanceof TimeoutError) || count === 0) throw failure;
      this.#current = Math.ceil(count / 4);
      if (count <= 10) throw failure;
      return undefined;
    }
  }
}
