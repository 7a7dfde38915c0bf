const full = 100;

/**
 * How many operations leave together. A very slow network does not carry a hundred of them, and their answers, in the
 * time that a request has: sent again and again, they would never arrive. Fewer leave then, until everything is sent.
 */
export class BatchSize {
  #current = full;
  get current(): number {
    return this.#current;
  }

  /** The request took too long. True where it is worth sending fewer at once. */
  shrink(sent: number): boolean {
    this.#current = Math.max(1, Math.floor(sent / 4));
    return sent > 10;
  }
  restore(): void {
    this.#current = full;
  }
}
