import { parentPort } from 'node:worker_threads';
import { Refusal } from '../http/refusal';
import { jobs } from './jobs';
import type { Outcome } from './threads';

interface Message {
  readonly name: keyof typeof jobs;
  readonly given: readonly unknown[];
}

/** One of the threads beside the requests. */
export default function listen(): void {
  parentPort!.on('message', (message: Message) => {
    void outcomeOf(message).then((outcome) => parentPort!.postMessage(outcome));
  });
  parentPort!.postMessage('ready');
}

async function outcomeOf({ name, given }: Message): Promise<Outcome> {
  try {
    return { made: await (jobs[name] as (...all: readonly unknown[]) => unknown)(...given) };
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    const { message, code, status } = error;
    return { refusal: { message, status, ...(code && { code }) } };
  }
}
