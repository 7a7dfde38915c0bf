import type { Clock } from '../core/clock';
import { ServerRefusal, TimeoutError } from '../core/errors';
import { reasonForServerCode } from './sync/status';

const full = 100;

/** Whatever their code: each backend, and each of its versions, has codes of its own. */
const refusedForItsContent = [400, 413, 422];

/**
 * The backend takes nothing of a request in which it does not understand one operation, or in which one is too large.
 * Gives what the teacher is told of that one.
 */
export function notUnderstood(failure: unknown): string | undefined {
  if (!(failure instanceof ServerRefusal)) return undefined;
  const { status, code, message } = failure;
  const isOfPhone = reasonForServerCode(code) !== 'indisponible';
  if (isOfPhone || !(refusedForItsContent.includes(status) || code === 'REQUETE_MAL_FORMEE')) return undefined;
  return code === 'ENVOI_TROP_GRAND' ? message : notUnderstoodText;
}

const notUnderstoodText =
  "Le serveur ne comprend pas cette modification. Mettez l'application à jour, puis réessayez ; si cela continue, annulez-la et saisissez-la de nouveau.";

/**
 * How many operations leave together. A very slow network does not carry a hundred of them, and their answers, in the
 * time that a request has: sent again and again, they would never arrive. Fewer leave then, and more as they pass. In the
 * same way the one that the backend does not understand is found: alone, it holds back no other.
 */
export class BatchSize {
  #current = full;
  constructor(private readonly clock: Clock) {}

  get current(): number {
    return this.#current;
  }

  /** Gives nothing where so many did not pass, and fewer are worth sending at once. */
  async send<T>(count: number, exchange: () => Promise<T>): Promise<T | undefined> {
    const begun = this.clock.now().getTime();
    try {
      const answer = await exchange();
      if (this.clock.now().getTime() - begun < 4000) this.#current = Math.min(full, this.#current * 2);
      return answer;
    } catch (failure) {
      const fewest = notUnderstood(failure) ? 1 : failure instanceof TimeoutError ? 10 : Infinity;
      if (count === 0 || fewest === Infinity) throw failure;
      this.#current = Math.ceil(count / 4);
      if (count <= fewest) throw failure;
      return undefined;
    }
  }
}
