/*
 * Checks what the request functions make of good, broken, late and missing answers. The table of
 * answers runs against a real HTTP server on this machine, because cut bodies, charsets and
 * redirects need a true connection. The later tests give `connectPhone` a handler instead and move
 * its clock by hand, so time limits and the age of the probe's answer can be tested to the second.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, expect, test, vi } from 'vitest';
import { connectPhone, json } from '../../testing/connectPhone';
import { apiPath } from './apiPath';
import { fetchBannerImage } from './homeRequests';

/**
 * Each case of the table sets this before it sends anything; the server looks it up anew for each
 * request.
 */
let answer: (response: ServerResponse, path: string) => void;
const server = createServer((request, response) => {
  // Nobody reads the body, and Node leaves a request paused until it is read or drained.
  request.resume();
  answer(response, request.url!);
});
// Port 0 lets the system choose a free one, so the address below can be read only once the server
// listens.
await new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve));
afterAll(() => void server.close());
const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

/** A phone that reaches the server above as a browser does. */
const overTheNetwork = () =>
  connectPhone((request) =>
    fetch(
      new Request(address + new URL(request.url).pathname, {
        method: request.method,
        redirect: request.redirect,
        signal: request.signal,
        headers: request.headers,
        body: request.body,
        ...({ duplex: 'half' } as object),
      }),
    ),
  );

const reply =
  (status: number, body: string | Buffer, type = 'application/json', length = Buffer.byteLength(body)) =>
  (response: ServerResponse) => {
    response.writeHead(status, { 'content-type': type, 'content-length': length });
    // The cut answer declares 99 bytes and sends 14. The connection is destroyed once these are
    // written, so the client meets a broken transfer; half a JSON declares its true length and
    // fails in parsing instead.
    response.write(body, () => (length > Buffer.byteLength(body) ? response.destroy() : response.end()));
  };
/**
 * `fetch` turns a POST into a GET when it follows a 302, and would bring back this success
 * although nothing was written. Hence the table expects a failure.
 */
const portal = (response: ServerResponse, path: string) =>
  path === '/portail'
    ? reply(200, '{"status":"SUCCESS"}')(response)
    : response.writeHead(302, { location: '/portail' }).end();
const refusal = '{"status":"ERREUR","code":"PLEIN","message":"La classe est complète."}';
const unreadable = 'UnreadableAnswerError';

// What each function makes of one answer: its message or data, or the failure.
test.for<[string, typeof answer, getJson: string, ask: string]>([
  ['success', reply(200, '{"status":"SUCCESS","message":"Fait.","data":{"id":7}}'), 'Fait.', '{"id":7}'],
  ['created', reply(201, '{"status":"SUCCESS","message":"Fait."}'), 'Fait.', '{}'],
  ['refusal', reply(500, refusal), 'La classe est complète.', '500 PLEIN La classe est complète.'],
  ['silent refusal', reply(200, '{"status":"ERREUR"}'), '', '200 Refusé.'],
  ['proxy that speaks JSON', reply(502, '{"error":"down"}'), '', unreadable],
  ['page of a proxy', reply(502, '<html>', 'text/html'), unreadable, unreadable],
  ['list', reply(200, '[]'), unreadable, unreadable],
  ['cut answer', reply(200, '{"status":"SUC', undefined, 99), 'NoConnectionError', 'NoConnectionError'],
  ['half a JSON', reply(200, '{"status":"SUC'), unreadable, unreadable],
  ['not the declared charset', reply(200, Buffer.from('{"message":"Année"}', 'latin1')), unreadable, unreadable],
  ['another charset', reply(200, Buffer.from('{"message":"Année"}', 'latin1'), 'text/plain'), 'Année', unreadable],
  [
    'unknown route',
    reply(404, '{"message":"Route inconnue /x"}'),
    'Route inconnue /x',
    "404 SERVICE_INDISPONIBLE Ce service en ligne n'est pas encore disponible. Réessayez plus tard, ou écrivez au service client (« Réglages », « Nous contacter »).",
  ],
  ['redirected writing', portal, 'NoConnectionError', 'NoConnectionError'],
])('%s', async ([, given, ...expected]) => {
  answer = given;
  const { requests } = overTheNetwork();
  // Makes one text of any outcome, so that a row can compare them: `500 PLEIN La classe est
  // complète.` for a refusal with a status, the error's name for others. Absent parts are dropped,
  // as in `200 Refusé.`, which has no code.
  const outcome = (work: Promise<string>) =>
    work.catch((failure: Error & { status?: number; code?: string }) =>
      failure.status ? [failure.status, failure.code, failure.message].filter(Boolean).join(' ') : failure.name,
    );
  // `postJson` gives back the message even of a refusal; `ask` throws it, with `refused` as the
  // text where the backend gives none.
  expect([
    await outcome(requests.postJson('/x', {}).then(({ message = '' }) => message as string)),
    await outcome(requests.ask('POST', '/x', {}, { refused: 'Refusé.' }).then((data) => JSON.stringify(data))),
  ]).toEqual(expected);
});

test.for<[string, () => Response | Promise<Response>]>([
  ['no head', () => new Promise(() => {})],
  ['no end of the body', () => new Response(new ReadableStream())],
])('a server that stalls is left after the time limit: %s', async ([, stall]) => {
  const { phone, requests } = connectPhone(stall);
  // Gathered without awaiting: the limits run on the phone's clock, which moves only below, so an
  // `await` here would not end.
  const failures = Promise.all(
    [requests.getJson('/x'), requests.ask('GET', '/x'), requests.sendForBytes('GET', '/x')].map((work) =>
      work.then(String, (failure: Error) => failure.name),
    ),
  );
  await phone.clock.advance(20_000 + 60_000);
  expect(await failures).toEqual(['TimeoutError', 'TimeoutError', 'TimeoutError']);
});

test('a request whose time is over is not sent any more', async () => {
  const { phone, requests, sent } = connectPhone(() => new Promise(() => {}));
  // The handler never answers, so the registration hangs and `/x` waits behind it until its own
  // time is over.
  const failure = requests.postJson('/x', {}).catch((error: Error) => error.name);
  await phone.clock.advance(15_000);
  expect(await failure).toBe('TimeoutError');
  await phone.clock.advance(30_000); // the registration that held it up is over too
  // Sending `/x` now would carry out a writing that its caller has already been told has failed.
  expect(sent).toEqual(['POST /device/register']);
});

test('values never change the route of a request', () => {
  const id = '../a b?é&=#';
  // One value is encoded in two ways: a space becomes `%20` in the path and `+` in the query,
  // while `/`, `&` and `#` are escaped in both.
  expect(apiPath`/classes/${id}/x?q=${id}&n=${3}`).toBe(
    '/classes/..%2Fa%20b%3F%C3%A9%26%3D%23/x?q=..%2Fa+b%3F%C3%A9%26%3D%23&n=3',
  );
  // Encoding leaves dots as they are, and a URL parser would shorten `/classes/../archiver` to
  // `/archiver`. An empty value would leave out the segment, so both are refused.
  expect(() => apiPath`/classes/${'..'}/archiver`).toThrow('cannot stand');
  expect(() => apiPath`/classes/${''}`).toThrow('cannot stand');
});

test('a refused banner image is a failure, an empty one is no image', async () => {
  let status = 503;
  const { requests } = connectPhone(() => new Response(null, { status }));
  await expect(fetchBannerImage(requests, 'a&b')).rejects.toThrow('not an answer');
  // The body stays empty; the status alone now turns the failure into no image.
  status = 200;
  expect(await fetchBannerImage(requests, 'a&b')).toBeUndefined();
});

test('the probe asks once for many, keeps its answer 20 seconds or until the network changes', async () => {
  let status = 503;
  const { phone, probe, sent } = connectPhone(() => json(status, {}));
  expect(await Promise.all([probe.isBackendReachable(), probe.isBackendReachable()])).toEqual([false, false]);
  // A refusal of the version still shows that the backend can be reached, which a 503 does not.
  // The old `false` holds at 19 seconds and is replaced at 20.
  status = 426;
  await phone.clock.advance(19_000);
  expect(await probe.isBackendReachable()).toBe(false);
  await phone.clock.advance(1000);
  expect(await probe.isBackendReachable()).toBe(true);
  expect(sent).toHaveLength(2);
  phone.offline = true;
  expect(await probe.isBackendReachable()).toBe(false);
  phone.offline = false;
  expect(await probe.isBackendReachable()).toBe(true);
  expect(sent).toHaveLength(3);

  // Seen from last year, the kept answer lies in the future. A check for less than 20 seconds of
  // age alone would keep it for a year.
  const lastYear = new Date(phone.clock.now().getTime() - 365 * 24 * 3_600_000);
  const putRight = vi.spyOn(phone.clock, 'now').mockReturnValue(lastYear); // the phone's date was wrong
  await probe.isBackendReachable();
  expect(sent).toHaveLength(4);
  putRight.mockRestore();
});
