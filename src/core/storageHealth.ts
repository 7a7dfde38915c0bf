import type { Clock, Day } from './clock';
import { SqlError } from './errors';

export type StorageState = 'plein' | 'identite' | 'ouverture' | 'abimee' | 'retabli';

/** How the main store's last openings went: told to the backend, so that support can help. */
export class StorageHealth {
  #last: { state: StorageState; day: Day } | undefined;
  constructor(private readonly clock: Clock) {}

  recordStorageFailure(failure: unknown): void {
    this.#last = { state: classifyStorageFailure(failure), day: this.clock.today() };
  }

  /** A store that never failed is not reported. */
  recordStorageRecovered(): void {
    if (this.#last && this.#last.state !== 'retabli') this.#last = { state: 'retabli', day: this.clock.today() };
  }

  get isFull(): boolean {
    return this.#last?.state === 'plein';
  }

  /** The state and its day, `plein;2026-03-07`; nothing where no opening ever failed. */
  get storageHealthHeader(): string | undefined {
    return this.#last && `${this.#last.state};${this.#last.day}`;
  }
}

function classifyStorageFailure(failure: unknown): StorageState {
  const code = failure instanceof SqlError ? ` code ${failure.code & 0xff}` : '';
  const text = `${String(failure)}${code}`.toLowerCase();
  if (/full|no space|enospc|code 13|quota/.test(text)) return 'plein';
  if (text.includes('autre identite')) return 'identite';
  return /corrupt|malformed|not a database|code 11|code 26/.test(text) ? 'abimee' : 'ouverture';
}
