/*
 * Joins a simulated phone, its storage health and the backend connection, so that a test plays the
 * server with one function and reads afterwards what was sent.
 */
import { connectBackend } from '../src/api/backend';
import { StorageHealth } from '../src/core/storageHealth';
import { newPhoneStorage, simulatedPhone } from '../src/platform/simulated/simulatedPhone';

type Answer = Response | Promise<Response>;

/** A simulated phone's road to a backend that `answer` plays; `sent` holds each request with the token it carried. */
export function connectPhone(answer: (request: Request) => Answer, storage = newPhoneStorage('abc')) {
  const sent: string[] = [];
  const phone = simulatedPhone(
    async (request) => {
      const { pathname, search } = new URL(request.url);
      const token = request.headers.get('X-Device-Token');
      // Noted before `answer` runs, so a request that fails is listed too. A GET of `/a?b=1` with
      // token `t` reads `GET /a?b=1 t`.
      sent.push(`${request.method} ${pathname}${search}${token ? ` ${token}` : ''}`);
      return answer(request);
    },
    { storage },
  );
  const storageHealth = new StorageHealth(phone.clock);
  return { phone, sent, storageHealth, ...connectBackend(phone, 'http://backend.test', storageHealth) };
}

export const json = (status: number, body: unknown): Response => Response.json(body, { status });
