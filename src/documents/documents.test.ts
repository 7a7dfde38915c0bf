/*
 * Drives `workerDocuments` with fake workers that record their orders and answer only when a test
 * says so. That makes the order of events exact: what waits, what fails and which worker gets the
 * next document.
 */
import { expect, test } from 'vitest';
import { AppError } from '../core/errors';
import { workerDocuments, type Order, type Report } from './documents';

const hello = new Uint8Array([1, 2, 3]);

/** A worker that the test answers for. */
class TestWorker extends EventTarget {
  orders: Order[] = [];
  ended = false;
  postMessage(order: Order) {
    // A real worker can't be sent a function either; the order is refused before it is recorded.
    if (typeof order.data === 'function') throw new DOMException('could not be cloned', 'DataCloneError');
    this.orders.push(order);
  }
  terminate() {
    this.ended = true;
  }
  answer(report: Omit<Report, 'id'>) {
    // Answers the latest order, so a document must have been posted before this is called.
    this.dispatchEvent(new MessageEvent('message', { data: { id: this.orders.at(-1)!.id, ...report } }));
  }
}
function start() {
  const workers: TestWorker[] = [];
  const documents = workerDocuments(() => {
    // Each call of the factory adds a worker, so the length of the list tells how many were
    // started.
    workers.push(new TestWorker());
    return workers.at(-1) as unknown as Worker;
  });
  const build = (name: string, options = {}) => documents.build(name, undefined as never, options);
  return { workers, documents, build };
}

test('one long-lived worker makes one document after the other and tells how far it is', async () => {
  const { workers, build } = start();
  const steps: number[][] = [];
  const first = build('register', { onProgress: (...step: number[]) => steps.push(step) });
  const second = build('list');
  // The second document waits until the first is finished.
  expect(workers[0]!.orders.map(({ name }) => name)).toEqual(['register']);
  workers[0]!.answer({ progress: [1, 2] });
  workers[0]!.answer({ bytes: hello });
  expect(await first).toBe(hello);
  expect(steps).toEqual([[1, 2]]);
  // The same call now answers `list`, which was posted once `register` had its bytes.
  workers[0]!.answer({ bytes: hello });
  expect(await second).toBe(hello);
  expect(workers).toHaveLength(1);
});

test('a failure reaches the caller, and the next document is made all the same', async () => {
  const { workers, documents, build } = start();
  const refused = build('register');
  const broken = build('register');
  const unsendable = documents.build('list', (() => {}) as never);
  const last = build('list');
  // With `ready` the message and code arrive as an `AppError`; without it the caller gets another
  // kind of error.
  workers[0]!.answer({ error: { message: 'Le mois est vide.', ready: true, code: 'EMPTY' } });
  await expect(refused).rejects.toEqual(new AppError('Le mois est vide.', 'EMPTY'));
  workers[0]!.answer({ error: { message: 'undefined is not a function', ready: false } });
  await expect(broken).rejects.not.toBeInstanceOf(AppError);
  await expect(unsendable).rejects.toThrow('could not be cloned');
  workers[0]!.answer({ bytes: hello });
  expect(await last).toBe(hello);
});

test('a dead worker and a cancelled one are replaced, and nobody else loses a document', async () => {
  const { workers, build } = start();
  const dead = build('register');
  const stop = new AbortController();
  const cancelled = build('cards', { signal: stop.signal });
  const neverBegun = build('cards', { signal: stop.signal });
  const last = build('list');
  // The death costs only the document in hand; the waiting ones move to a second worker.
  workers[0]!.dispatchEvent(new Event('error'));
  await expect(dead).rejects.toThrow('worker died');
  expect(workers[1]!.orders[0]!.name).toBe('cards');
  // One signal stops both the running document and the one still queued.
  stop.abort();
  await expect(cancelled).rejects.toThrow('aborted');
  await expect(neverBegun).rejects.toThrow('aborted');
  // A signal that is already aborted refuses the document at once.
  await expect(build('cards', { signal: stop.signal })).rejects.toThrow('aborted');
  workers[2]!.answer({ bytes: hello });
  expect(await last).toBe(hello);
  // The first worker died, the second was stopped with its document, and the third lives on.
  expect(workers.map(({ ended }) => ended)).toEqual([true, true, false]);
});
