import type { Clock } from '../../src/core/clock';
import { Refusal } from './refusal';
import { refusalAnswer } from './answer';

type Handle = () => Promise<Response>;
/** What a bad network, a proxy or a refusing server makes of a request. */
export type Fault = (handle: Handle, clock: Clock) => Promise<Response>;

/** As a browser's `fetch` fails where no answer comes. */
export class ConnectionLost extends TypeError {
  constructor() {
    super('Failed to fetch');
  }
}

/** The request never arrives. */
export const unreachable: Fault = () => Promise.reject(new ConnectionLost());
/** The network is there, and nothing comes. */
export const silent: Fault = () => new Promise(() => {});
/** The request is carried out, its answer is lost. */
export const answerLost: Fault = async (handle) => {
  await handle();
  throw new ConnectionLost();
};
/** The request is carried out, its answer breaks off in the middle. */
export const answerCut: Fault = async (handle) => {
  const answer = await handle();
  const bytes = new Uint8Array(await answer.arrayBuffer());
  const parts = [bytes.slice(0, bytes.length / 2)];
  const body = new ReadableStream<Uint8Array>({
    pull(stream) {
      const part = parts.shift();
      if (part) stream.enqueue(part);
      else stream.error(new ConnectionLost());
    },
  });
  return new Response(body, { status: answer.status, headers: answer.headers });
};
/** The request is carried out at once, its answer comes late: a phone that gave up does not know. */
export const slow =
  (milliseconds: number): Fault =>
  async (handle, clock) => {
    const answer = await handle();
    await new Promise<void>((resolve) => clock.after(milliseconds, resolve));
    return answer;
  };
/** The page of a proxy or of a hotspot, in place of the answer. */
export const page =
  (status = 200): Fault =>
  () =>
    Promise.resolve(
      new Response('<!doctype html><title>Bienvenue</title><p>Connectez-vous au réseau.</p>', {
        status,
        headers: { 'content-type': 'text/html; charset=utf-8' },
      }),
    );
export const refusing =
  (status: number, code?: string, message = 'Le serveur refuse cette demande.'): Fault =>
  () =>
    Promise.resolve(refusalAnswer(new Refusal(message, code, status)));
/** Whatever the server may answer. */
export const answering =
  (answer: () => Response): Fault =>
  () =>
    Promise.resolve(answer());

/** The faults of one backend, set by its tests. */
export class Trouble {
  #faults: { fault: Fault; route: string; left: number }[] = [];

  constructor(private readonly clock: Clock) {}

  /**
   * Gives the next `times` requests of a route their fault; without end until the answer is called.
   * `route` is the beginning of method and path: `POST /sync/operations`, `GET /schools`; all requests without it.
   */
  begin(fault: Fault, route = '', times = Infinity): () => void {
    const entry = { fault, route, left: times };
    this.#faults = [...this.#faults.filter(({ left }) => left > 0), entry];
    return () => void (entry.left = 0);
  }
  once = (fault: Fault, route?: string): (() => void) => this.begin(fault, route, 1);

  around(request: Request, handle: Handle): Promise<Response> {
    const name = `${request.method} ${new URL(request.url).pathname}`;
    const entry = this.#faults.find(({ route, left }) => left > 0 && name.startsWith(route));
    if (!entry) return handle();
    entry.left--;
    return entry.fault(handle, this.clock);
  }
}
