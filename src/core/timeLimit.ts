import type { Clock } from './clock';
import { TimeoutError } from './errors';

/**
 * Gives what `work` gives, or fails with a `TimeoutError` when the time is over. The signal tells `work` to stop: what
 * is done after that is too late and nobody hears of it.
 */
export async function withTimeLimit<T>(
  clock: Clock,
  seconds: number,
  work: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const controller = new AbortController();
  let cancel = () => {};
  const limit = new Promise<never>((_, reject) => {
    cancel = clock.after(seconds * 1000, () => {
      const failure = new TimeoutError();
      reject(failure);
      controller.abort(failure);
    });
  });
  try {
    return await Promise.race([work(controller.signal), limit]);
  } finally {
    cancel();
  }
}
