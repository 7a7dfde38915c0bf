/*
 * Checks which token and headers a phone's requests carry, and what the answers change in its
 * registration and session. Each test gives `connectPhone` a function that plays the backend,
 * sends requests through the real client and compares `sent`, where a request stands as method,
 * path and the token it carried, if any. Time is the phone's simulated clock, so waits of 30
 * seconds or a day pass by `advance`.
 */
import { expect, test } from 'vitest';
import { connectPhone, json } from '../../testing/connectPhone';
import { SqlError } from '../core/errors';
import { settle } from '../platform/simulated/simulatedClock';
import { newPhoneStorage } from '../platform/simulated/simulatedPhone';

/**
 * The secret is filed under the identity, ANDROID-abc for the identifier abc. Without a token the
 * phone counts as new and registers before its first request.
 */
const storedToken = (token?: string) => {
  const storage = newPhoneStorage('abc');
  if (token) storage.secrets.set('securite_jeton_appareil_ANDROID-abc', token);
  return storage;
};
const register = 'POST /device/register';
/**
 * With this code the client registers by force and sends again, but only if the refused request
 * had no token and the registration then gives one.
 */
const unsigned = 'AUTH_EN_TETES_ABSENTS';

// The second request shows what the reaction to the first one left behind.
test.for<{ case: string; token?: string; registration: [number, token?: string]; refused?: string; sent: string[] }>([
  { case: 'a stored token', token: 'old', registration: [200, 'new'], sent: ['GET /x old', 'GET /x old'] },
  { case: 'a new phone', registration: [200, 'new'], sent: [register, 'GET /x new', 'GET /x new'] },
  { case: 'a failed registration', registration: [500], sent: [register, 'GET /x', 'GET /x'] },
  { case: 'an empty token', registration: [200, ''], sent: [register, 'GET /x', 'GET /x'] },
  { case: 'a phone enrolled before', registration: [409], sent: [register, 'GET /x', 'GET /x'] },
  {
    case: 'refused without token: one more attempt',
    registration: [500],
    refused: unsigned,
    sent: [register, 'GET /x', register, register, 'GET /x', register, register],
  },
  {
    case: 'refused without token, enrolled before: nothing helps',
    registration: [409],
    refused: unsigned,
    sent: [register, 'GET /x', 'GET /x'],
  },
  {
    case: 'refused with a token',
    token: 'old',
    registration: [200, 'new'],
    refused: unsigned,
    sent: ['GET /x old', 'GET /x old'],
  },
  {
    case: 'an unknown phone registers for later requests',
    token: 'old',
    registration: [200, 'new'],
    refused: 'AUTH_APPAREIL_NON_ENROLE',
    sent: ['GET /x old', register, 'GET /x new', register],
  },
  {
    case: 'a token that is not valid stays',
    token: 'old',
    registration: [200, 'new'],
    refused: 'AUTH_JETON_INVALIDE',
    sent: ['GET /x old', 'GET /x old'],
  },
])('$case', async ({ token, registration: [status, given], refused, sent }) => {
  // With `refused` set, every request but the registration gets a 401, even one with a fresh
  // token, so that a client that kept trying would show in `sent`.
  const phone = connectPhone((request) => {
    if (request.url.endsWith('/device/register')) return json(status, { data: { token: given } });
    return refused ? json(401, { code: refused, message: 'Appareil refusé.' }) : json(200, { status: 'SUCCESS' });
  }, storedToken(token));
  for (const _ of [1, 2]) {
    const answer = await phone.requests.sendForBytes('GET', '/x');
    expect(answer.status).toBe(refused ? 401 : 200);
    // The registration that follows a refusal is not awaited by the request. It must end here, or
    // the second request could leave before the new token is there.
    await settle();
  }
  // With a 500 and `unsigned`, one request gives the first registration, the GET, the forced
  // registration and the one after the refusal. The second request comes within the waiting time,
  // so it starts with its GET.
  expect(phone.sent).toEqual(sent);
});

// The 409 marks the phone as enrolled without giving it a token. The client then keeps the code of
// the refusal but puts its own text in place of the backend's "Réessayez."
test('a phone that has lost its token is told who lets it back in, and not to try again', async () => {
  const { requests } = connectPhone((request) =>
    request.url.endsWith('/device/register') ? json(409, {}) : json(401, { code: unsigned, message: 'Réessayez.' }),
  );
  await expect(requests.ask('GET', '/x')).rejects.toMatchObject({
    code: unsigned,
    message: expect.stringMatching(/^Le serveur ne reconnaît plus ce téléphone. Seul le service client/) as string,
  });
});

// The forced registration does not wait out the 30 seconds after the failed one. The second POST
// carries the new token, and the caller sees only its answer.
test('a refused request is sent again once the registration has succeeded', async () => {
  let attempts = 0;
  const { requests, sent } = connectPhone((request) => {
    if (request.url.endsWith('/device/register'))
      return ++attempts === 1 ? json(500, {}) : json(200, { data: { token: 'new' } });
    return request.headers.has('X-Device-Token')
      ? json(200, { status: 'SUCCESS', data: { sent: true } })
      : json(401, { code: unsigned });
  });
  expect(await requests.ask('POST', '/schools', { nom: 'EPP 1' })).toEqual({ sent: true });
  expect(sent).toEqual([register, 'POST /schools', register, 'POST /schools new']);
});

test('requests that start together register once, a failed registration is tried again after 30 seconds', async () => {
  let status = 500;
  const { phone, requests, sent } = connectPhone((request) =>
    json(request.url.endsWith('/device/register') ? status : 200, { data: { token: 'new' } }),
  );
  // Both requests wait for the same registration, and its failure keeps neither from leaving.
  await Promise.all([requests.getJson('/x'), requests.getJson('/x')]);
  expect(sent).toEqual([register, 'GET /x', 'GET /x']);
  await phone.clock.advance(29_000);
  await requests.getJson('/x');
  // Three requests from before and one GET: after 29 seconds no registration is tried.
  expect(sent).toHaveLength(4);
  status = 200;
  // This second completes the 30, so the next requests register first and both carry the token.
  await phone.clock.advance(1000);
  await Promise.all([requests.getJson('/x'), requests.getJson('/x')]);
  expect(sent.slice(4)).toEqual([register, 'GET /x new', 'GET /x new']);
});

test('a token that a full phone could not keep is stored as soon as there is room', async () => {
  const { phone, requests } = connectPhone(() => json(200, { data: { token: 'new' } }));
  // The registration succeeds, but its token cannot be written. The later request, once there is
  // room and the 30 seconds are over, must bring it into the secrets.
  phone.full = true;
  await requests.getJson('/x');
  phone.full = false;
  await phone.clock.advance(30_000);
  await requests.getJson('/x');
  expect([...phone.storage.secrets.values()]).toEqual(['new']);
  // The token belongs among the secrets, and no preference may hold it.
  expect([...phone.storage.preferences.values()]).not.toContain('new');
});

// The identity may be named in the query or in the body, and each has its own stored token.
test('a request that names another identity carries the token of that one', async () => {
  const storage = storedToken('own');
  storage.secrets.set('securite_jeton_appareil_ANDROID-older', 'older');
  const { requests, sent } = connectPhone(() => json(200, {}), storage);
  await Promise.all([
    requests.getJson('/schools?device_id=ANDROID-abc'),
    requests.postJson('/sync/operations', { device_id: 'ANDROID-older' }),
  ]);
  // This path names no identity: it goes out with the token of ANDROID-older, named just before,
  // and not with the phone's own.
  await requests.getJson('/annonces');
  expect(sent).toEqual([
    'GET /schools?device_id=ANDROID-abc own',
    'POST /sync/operations older',
    'GET /annonces older',
  ]);
});

// The steps build on one another, as each starts from the state that the one before left. Another
// 409, a failed request or a success on /app/version leaves "elsewhere" as it is; a success on
// /schools ends it. "Signed out" outlasts a success, but gives way to SESSION_AILLEURS.
test('answers tell where the account is open', async () => {
  let next: [number, string?] = [200];
  const { requests, session } = connectPhone(() => json(next[0], { code: next[1] }), storedToken('t'));
  const steps: [path: string, status: number, code: string | undefined, state: 'here' | 'elsewhere' | 'signed out'][] =
    [
      ['/compte/profil', 409, 'VERSION', 'here'],
      ['/sync/operations', 409, 'SESSION_AILLEURS', 'elsewhere'],
      ['/app/version', 200, undefined, 'elsewhere'],
      ['/schools', 500, undefined, 'elsewhere'],
      ['/schools?device_id=1', 200, undefined, 'here'],
      ['/compte/profil', 409, 'COMPTE_DECONNECTE', 'signed out'],
      ['/directeur/classes-declarees', 200, undefined, 'signed out'],
      ['/sync/operations', 409, 'SESSION_AILLEURS', 'elsewhere'],
    ];
  for (const [path, status, code, state] of steps) {
    next = [status, code];
    await requests.sendForBytes('GET', path);
    const { sessionElsewhere, accountDisconnected } = session;
    // Path and status are compared with themselves so that a failure shows which step it was.
    expect([path, status, sessionElsewhere.value, accountDisconnected.value]).toEqual([
      path,
      status,
      state === 'elsewhere',
      state === 'signed out',
    ]);
  }
});

test('the backend hears of the version, of a damaged store and of its recovery', async () => {
  let headers = new Headers();
  const { requests, storageHealth, phone } = connectPhone((request) => {
    headers = request.headers;
    return json(200, {});
  }, storedToken('t'));
  // Headers are made anew for each request, so it takes a new one to see the present state of the
  // store.
  const stored = async () => {
    await requests.getJson('/x');
    return headers.get('X-Stockage-Local');
  };
  // A recovery with no damage before it is not reported.
  storageHealth.recordStorageRecovered();
  expect(await stored()).toBeNull();
  storageHealth.recordStorageFailure(new SqlError('database disk image is malformed', 11));
  expect(await stored()).toBe('abimee;2026-10-05');
  // The day in the header comes from the phone's clock: the recovery bears the day after the
  // damage.
  await phone.clock.advance(24 * 3_600_000);
  storageHealth.recordStorageRecovered();
  expect(await stored()).toBe('retabli;2026-10-06');
  expect(headers.get('X-App-Version')).toBe('1.0.0+1');
  expect(headers.get('X-Device-Id')).toBe('ANDROID-abc');
  // a preference that is damaged keeps no request from leaving
  await phone.preferences.setText('maj_integree_dernier_evenement', '2;installation;r\u{fffd}ussie');
  // U+FFFD is outside printable ASCII, so this one header is left out and the others still go.
  await requests.getJson('/x');
  expect(headers.get('X-Maj-Etat')).toBeNull();
});

test.for([
  ['inconnu', 'Identité de l'],
  ['a'.repeat(121), 'Identité de l'],
  [' ', 'Identifiant Android indisponible'],
])(
  'a phone with the identifier "%s" has no identity, its requests leave without one',
  async ([identifier, message]) => {
    // `getDeviceId` rejects, but the client goes on without a registration: no register call and
    // no token in `sent`.
    const { identity, requests, sent } = connectPhone(() => json(200, {}), newPhoneStorage(identifier));
    await expect(identity.getDeviceId()).rejects.toThrow(message);
    await requests.getJson('/annonces');
    expect(sent).toEqual(['GET /annonces']);
  },
);
