/*
 * Checks how the verdict on the installed version is restored, asked for again and replaced. The
 * first test starts offline from a stored verdict; the others change the backend's answer between
 * steps and count requests or wait for the message.
 */
import { expect, test } from 'vitest';
import { connectPhone, json } from '../../testing/connectPhone';
import { newPhoneStorage } from '../platform/simulated/simulatedPhone';

const storedUnder = 'maj_derniere_evaluation';
/**
 * `build_min` must exceed the phone's build 1, or the stored verdict is dropped as outdated.
 */
const blocked = { etat: 'MAJ_BLOQUANTE', message: 'Version trop ancienne.', build_min: 2 };
const soon = { etat: 'MAJ_REQUISE_BIENTOT', build_min: 2 };

// Without network, on 5 October, with build 1.
test.for<[stored: object, etat: string | undefined]>([
  [blocked, 'MAJ_BLOQUANTE'],
  [{ ...blocked, build_min: 1 }, undefined],
  [{ ...blocked, build_min: null }, undefined],
  [{ ...soon, bloquer_a_partir_du: '2026-10-05' }, 'MAJ_BLOQUANTE'],
  [{ ...soon, bloquer_a_partir_du: '2026-10-06' }, 'MAJ_REQUISE_BIENTOT'],
  [{ ...soon, bloquer_a_partir_du: 'bientôt' }, 'MAJ_REQUISE_BIENTOT'],
  [{ etat: 'MAJ_RECOMMANDEE', build_min: 2 }, undefined],
  [[], undefined],
])('at the start %j is taken up as %s', async ([stored, etat]) => {
  const storage = newPhoneStorage();
  storage.preferences.set(storedUnder, JSON.stringify(stored));
  const { phone, version } = connectPhone(() => json(200, {}), storage);
  // Offline, the question that follows the restoring can't overwrite its result.
  phone.offline = true;
  await version.restoreVersionEvaluationAtStartup();
  expect(version.updateStatus.value?.etat).toBe(etat);
});

test('the backend is asked at the start, and on return to the application after 5 minutes or while blocked', async () => {
  let answer = json(200, { data: {} });
  const { phone, version, sent } = connectPhone(() => answer);
  await version.restoreVersionEvaluationAtStartup();
  expect(JSON.parse(phone.preferences.getText(storedUnder)!)).toEqual({
    etat: 'A_JOUR',
    message: null,
    url_telechargement: null,
    jours_restants: null,
    bloquer_a_partir_du: null,
    build_min: null,
  });
  // At 299 seconds the last question still counts as recent; one second more completes the 5
  // minutes.
  await phone.clock.advance(299_000);
  await version.reevaluateOnResume();
  expect(sent).toHaveLength(1);
  await phone.clock.advance(1000);
  answer = json(200, { data: blocked });
  await version.reevaluateOnResume();
  expect(version.isBlockingUpdate).toBe(true);
  // The block makes it ask at once, but a page that can't be read as JSON leaves the old verdict
  // standing.
  answer = new Response('<html>', { status: 200 });
  await version.reevaluateOnResume();
  expect(sent).toHaveLength(3);
  expect(version.updateStatus.value?.message).toBe('Version trop ancienne.');
});

test('a refusal of the version blocks at once, then the backend says why', async () => {
  let data: object | undefined;
  const { requests, version } = connectPhone((request) =>
    request.url.endsWith('/app/version') ? json(data ? 200 : 503, { data }) : json(426, {}),
  );
  await requests.sendForBytes('GET', '/schools');
  const told = () => version.updateStatus.value?.message;
  // The question about the version runs unawaited, hence the polling. It gets a 503 here, so the
  // phone's own text stays.
  await expect.poll(told).toMatch(/n'est plus autorisée/);
  data = blocked;
  // A phone already blocked asks again at a further refusal, and so learns the backend's reason.
  await requests.sendForBytes('GET', '/schools');
  await expect.poll(told).toBe('Version trop ancienne.');
});
