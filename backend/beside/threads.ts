import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { Refusal } from '../http/refusal';
import type { RunJob } from './beside';

/** What a thread answers; an error that is no refusal is thrown there, and ends it. */
export type Outcome = { readonly made: unknown } | { readonly refusal: Pick<Refusal, 'message' | 'code' | 'status'> };

interface Waiting {
  readonly account: string;
  readonly message: object;
  readonly end: (outcome: Promise<Outcome>) => void;
}
/** How many jobs of one account may wait for each other. */
const mostWaiting = 10;

/**
 * Jobs run in a few threads, one at a time for each account: whoever asks for too much holds up nobody else. What takes
 * longer than phones wait is given up, and a thread that needs too much memory ends alone. `ready`: nobody waits for the
 * first one to start.
 */
export function threads({ seconds = 30, most = 3, ready = false } = {}): RunJob {
  const idle: Worker[] = [];
  if (ready) void newThread().then((thread) => idle.push(thread));
  const waiting: Waiting[] = [];
  const served = new Set<string>();

  function next(): void {
    const place = waiting.findIndex(({ account }) => !served.has(account));
    if (place < 0 || served.size >= most) return;
    const [{ account, message, end }] = waiting.splice(place, 1) as [Waiting];
    served.add(account);
    const outcome = carryOut(message).finally(() => {
      served.delete(account);
      // Its next ones wait behind those of others, whoever asked first.
      waiting.sort((one, other) => Number(one.account === account) - Number(other.account === account));
      next();
    });
    end(outcome);
  }

  async function carryOut(message: object): Promise<Outcome> {
    const thread = idle.pop() ?? (await newThread());
    thread.ref();
    thread.postMessage(message);
    try {
      const [outcome] = (await once(thread, 'message', { signal: AbortSignal.timeout(seconds * 1000) })) as [Outcome];
      thread.unref();
      idle.push(thread);
      return outcome;
    } catch (error) {
      void thread.terminate();
      const { code } = error as { readonly code?: string };
      if (code === 'ABORT_ERR' || code === 'ERR_WORKER_OUT_OF_MEMORY') throw tooLong();
      throw error;
    }
  }

  return async (account, name, given) => {
    if (waiting.filter((job) => job.account === account).length >= mostWaiting)
      throw new Refusal('Le serveur prépare déjà vos documents. Réessayez dans un instant.', 'TRAVAIL_EN_COURS', 429);
    const outcome = await new Promise<Outcome>((end) => {
      waiting.push({ account, message: { name, given }, end });
      next();
    });
    if ('made' in outcome) return outcome.made as never;
    const { message, code, status } = outcome.refusal;
    throw new Refusal(message, code, status);
  };
}

/** It reads TypeScript as the backend itself was read, which takes it a moment. */
async function newThread(): Promise<Worker> {
  const thread = new Worker('./scripts/run.mjs', {
    argv: ['./backend/beside/thread.ts'],
    resourceLimits: { maxOldGenerationSizeMb: 1000 },
  });
  // Whoever waits for it hears of it too. One that was given up may run out of memory all the same, and would end the backend.
  thread.on('error', () => {});
  await once(thread, 'message');
  thread.unref();
  return thread;
}

const tooLong = () =>
  new Refusal(
    'Le serveur ne peut pas préparer un document aussi long. Réduisez-le, puis réessayez.',
    'TRAVAIL_TROP_LONG',
  );
