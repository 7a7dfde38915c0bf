/** Who wants to hear of an event that has no lasting value; for a value there is `Notifier`. */
export class Listeners<T = void> {
  readonly #all = new Set<(event: T) => void>();
  /** The answer ends it. */
  add = (listener: (event: T) => void): (() => void) => {
    this.#all.add(listener);
    return () => void this.#all.delete(listener);
  };
  tell(event: T): void {
    for (const listener of [...this.#all]) listener(event);
  }
}
