/*
 * Builds an `ApiClient` over in-memory databases, a simulated clock and a seeded random source,
 * with its requests ending in a local `send` instead of a network. The client looks at the
 * returned `backend` object at the moment of use, so a test can change `answer`, `reachable` or
 * `identity` after opening it. Requests and storage failures gather in arrays that the test reads
 * afterwards.
 */
import type { Answer, Outgoing } from '../src/api/exchange';
import { RequestClient } from '../src/api/requestClient';
import { NoConnectionError } from '../src/core/errors';
import { ApiClient } from '../src/data/client/apiClient';
import { memoryDatabases } from '../src/data/memoryDatabases';
import { mirroredPreferences } from '../src/platform/mirroredPreferences';
import { seededRandom } from '../src/platform/simulated/seededRandom';
import { SimulatedClock } from '../src/platform/simulated/simulatedClock';
import { identity } from './openStore';

/** The teacher's data without an application around them; `answer` stands for the backend. */
export function openClient(answer: (request: Outgoing) => object = () => ({})) {
  const clock = new SimulatedClock();
  const databases = memoryDatabases();
  const backend = { answer, reachable: true, identity, requests: [] as Outgoing[] };
  const health = {
    isFull: false,
    failures: [] as unknown[],
    recordStorageRecovered: () => {},
    recordStorageFailure: (failure: unknown) => void health.failures.push(failure),
  };
  const send = (request: Outgoing): Promise<Answer> => {
    backend.requests.push(request);
    // Recording comes before this check, so an attempt made while the backend is unreachable still
    // appears in `requests`.
    if (!backend.reachable) return Promise.reject(new NoConnectionError());
    // Passing through JSON gives the client fresh data, so it shares no object with the test.
    const bytes = new TextEncoder().encode(JSON.stringify(backend.answer(request)));
    return Promise.resolve({ status: 200, headers: new Headers({ 'content-type': 'application/json' }), bytes });
  };
  const client = new ApiClient({
    requests: new RequestClient(clock, send),
    probe: { isBackendReachable: () => Promise.resolve(backend.reachable), forgetBackendProbe: () => {} },
    health,
    identity: () => Promise.resolve(backend.identity),
    databases,
    preferences: mirroredPreferences([], () => Promise.resolve()),
    clock,
    random: seededRandom(2),
  });
  return { client, backend, databases, health, clock };
}
