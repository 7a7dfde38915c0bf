/*
 * Creates in-memory backends for tests and lets a test speak to one as a bare device. Backends
 * made here report malformed requests into one list shared by the module, which the hook after
 * each test empties and turns into a failure. A test that sends a bad request on purpose must
 * therefore remove its fault from that list before it ends.
 */
import { afterEach } from 'vitest';
import { createBackend, type Backend } from '../backend/backend';
import type { Clock } from '../src/core/clock';
import { seededRandom } from '../src/platform/simulated/seededRandom';
import { SimulatedClock } from '../src/platform/simulated/simulatedClock';

const malformed: string[] = [];
afterEach(() => {
  // `splice` empties the list before the throw; otherwise one test's faults would fail the
  // following tests too.
  const faults = malformed.splice(0);
  if (faults.length > 0) throw new Error(`requests that no application may send:\n${faults.join('\n')}`);
});

/** A backend in memory. A request of a wrong shape fails the test, unless it takes the fault out of `malformed`. */
export function testBackend({ clock = new SimulatedClock() as Clock } = {}): Backend & {
  readonly malformed: string[];
} {
  const backend = createBackend({
    clock,
    random: seededRandom(0),
    onMalformed: (fault) => malformed.push(fault),
  });
  // This is the shared array itself, not a copy, so removing an entry here also hides it from the
  // hook.
  return Object.assign(backend, { malformed });
}

/** An enrolled device that speaks to the backend without an application. */
export async function enrolledDevice(backend: Pick<Backend, 'fetch'>, id: string) {
  // A POST without a body sends `{}`, while a GET drops any body, since `Request` refuses one
  // there.
  const send = async (method: 'GET' | 'POST', path: string, body?: unknown, headers: Record<string, string> = {}) => {
    const answer = await backend.fetch(
      new Request(`http://backend.test${path}`, {
        method,
        headers: { ...(method === 'POST' && { 'content-type': 'application/json' }), ...headers },
        ...(method === 'POST' && { body: JSON.stringify(body ?? {}) }),
      }),
    );
    return { http: answer.status, ...((await answer.json()) as Answer) };
  };
  // Registration goes first and without device headers, because its answer carries the token that
  // `get` and `post` send.
  const { data } = await send('POST', '/device/register', { device_id: id });
  const headers = { 'x-device-id': id, 'x-device-token': data.token as string };
  return {
    id,
    headers,
    get: (path: string) => send('GET', path, undefined, headers),
    post: (path: string, body?: unknown) => send('POST', path, body, headers),
    send,
  };
}
interface Answer {
  readonly status?: string;
  readonly code?: string;
  readonly message?: string;
  /** Tests look into it freely. */
  readonly data: any;
}
