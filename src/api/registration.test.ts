/*
 * Connects phones to a test backend and follows what becomes of their registration. The first two
 * tests hand one phone's storage to a second, which stands for a restart: what was stored
 * survives, what was in memory does not. The last test edits the backend's records between
 * questions, so its steps build on one another and can't be reordered.
 */
import { expect, test, vi } from 'vitest';
import { answerLost } from '../../backend/http/trouble';
import { connectPhone } from '../../testing/connectPhone';
import { testBackend } from '../../testing/testBackend';
import { settle } from '../platform/simulated/simulatedClock';
import { newPhoneStorage } from '../platform/simulated/simulatedPhone';

const schools = '/schools?device_id=ANDROID-abc';

test('a phone registers although the answer is lost, and starts again with its token', async () => {
  const backend = testBackend();
  const first = connectPhone(backend.fetch);
  // The lost answer must be made up for within this one request, as the schools still come.
  backend.trouble.once(answerLost, 'POST /device/register');
  expect(await first.requests.ask('GET', schools)).toEqual({ ecoles: [] });
  const restarted = connectPhone(backend.fetch, first.phone.storage);
  expect(await restarted.requests.ask('GET', schools)).toEqual({ ecoles: [] });
  // A second registration would show here as a further request.
  expect(restarted.sent).toHaveLength(1);
});

test('a phone whose vault could not be read at the start finds its token later', async () => {
  const backend = testBackend();
  const first = connectPhone(backend.fetch);
  await first.requests.ask('GET', schools);
  const restarted = connectPhone(backend.fetch, first.phone.storage);
  const unreadable = vi.spyOn(restarted.phone.vault, 'read').mockResolvedValue(undefined);
  // `sendForBytes` hands back the status of a refusal, where `ask` would throw.
  const ask = async () => (await restarted.requests.sendForBytes('GET', schools)).status;
  expect(await ask()).toBe(401);
  unreadable.mockRestore();
  await restarted.phone.clock.advance(30_000);
  expect(await ask()).toBe(200);
});

test('each refusal of the phone itself is told, and mended where it can be', async () => {
  const backend = testBackend();
  const { data } = backend;
  const phone = connectPhone(backend.fetch);
  const ask = async () => {
    const { code, status } = await phone.requests.getJson(schools);
    // A refusal can start work that is not awaited, such as the question about the version; it
    // must end before the flags are read.
    await settle();
    return code ?? status;
  };
  expect(await ask()).toBe('SUCCESS');

  const device = data.devices.get('ANDROID-abc')!;
  data.transaction(() => data.devices.delete('ANDROID-abc'));
  // The elements run in order: the first question is refused, the second finds the phone
  // registered again.
  expect([await ask(), await ask()]).toEqual(['AUTH_APPAREIL_NON_ENROLE', 'SUCCESS']);

  const account = data.devices.get('ANDROID-abc')!.account;
  data.transaction(() => data.accounts.set(account, { ...data.accounts.get(account)!, openOn: 'ANDROID-other' }));
  expect([await ask(), phone.session.sessionElsewhere.value]).toEqual(['SESSION_AILLEURS', true]);
  await phone.requests.ask('POST', '/compte/session/prendre');
  expect([await ask(), phone.session.sessionElsewhere.value]).toEqual(['SUCCESS', false]);
  await phone.requests.ask('POST', '/compte/session/liberer');
  expect([await ask(), phone.session.accountDisconnected.value]).toEqual(['COMPTE_DECONNECTE', true]);

  // The record from before the second registration no longer fits the phone's present token, and
  // asking again does not mend that.
  data.transaction(() => data.devices.set('ANDROID-abc', device));
  expect([await ask(), await ask()]).toEqual(['AUTH_JETON_INVALIDE', 'AUTH_JETON_INVALIDE']);
  expect(await connectPhone(backend.fetch, newPhoneStorage('abc')).requests.getJson(schools)).toMatchObject({
    code: 'AUTH_EN_TETES_ABSENTS',
  });

  backend.versions = { minimumBuild: 2, message: 'Installez la version 2.' };
  expect(await ask()).toBe('MISE_A_JOUR_REQUISE');
  expect(phone.version.updateStatus.value).toMatchObject({ etat: 'MAJ_BLOQUANTE', message: 'Installez la version 2.' });
});
