/*
 * Runs profile sharing on simulated phones against a test backend and checks what ends up on the
 * phone and in the account. `start` builds a phone, `share` brings it to a first agreement with
 * the account, and `correct` then changes the account behind its back. Saves, decisions and
 * network changes set off sync runs that nobody awaits, so the tests wait for a state with
 * `becomes` before they look at the result.
 */
import { expect, test } from 'vitest';
import { writeProfile } from '../../../../backend/routes/profile';
import { refusing, slow } from '../../../../backend/http/trouble';
import { firstAccount } from '../../../../backend/sample/sampleSchool';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { SessionClient } from '../../../api/sessionClient';
import { settle, SimulatedClock } from '../../../platform/simulated/simulatedClock';
import { teacherProfile } from '../../../data/teacherProfile';
import { profileSharing } from './profileSharing';

/**
 * These four satisfy `hasRequiredIdentityFields`, so saving them is enough for sharing to be
 * proposed.
 */
const identity = { fullName: 'KOFFI Awa', school: 'EPP 1', schoolYear: '2026-2027', classHeld: 'CM1' };

/**
 * Sharing is built but not started: until `sharing.start()`, `requestSync` resolves without a run.
 * Passing a `backend` puts another phone on the same server; passing `kept` as well makes it the
 * same phone after a restart.
 */
function start(backend = testBackend(), kept?: ReturnType<typeof startServices>['kept']) {
  const services = startServices(backend, kept);
  const [profile, sharing] = [services.app.service(teacherProfile), services.app.service(profileSharing)];
  return { backend, ...services, profile, sharing };
}
type Phone = ReturnType<typeof start>;
const account = ({ backend }: Phone) => backend.data.accounts.all()[0]!;
/** The customer service corrects the profile. */
const correct = (phone: Phone, changes: Parameters<typeof writeProfile>[2]) => {
  // Written straight into the backend's data, so the phone learns of it only when it next fetches
  // the profile.
  const { data } = phone.backend;
  data.transaction(() => writeProfile(data, firstAccount(data), changes));
};
const becomes = (phone: Phone, state: string) => expect.poll(() => phone.sharing.status.value.state).toBe(state);

test('nothing of the profile leaves the phone before consent, nor after it is withdrawn', async () => {
  const phone = start();
  const sent: string[] = [];
  const { fetch } = phone.backend;
  // Reads a clone, because a request's body can be consumed only once and the original still has
  // to go to the backend.
  phone.phone.network.fetch = async (request) => {
    if (request.method === 'POST') sent.push(`${new URL(request.url).pathname} ${await request.clone().text()}`);
    return fetch(request);
  };
  phone.sharing.start();
  expect(phone.sharing.shouldProposeSharing()).toBe(false);
  await phone.profile.saveTeacherProfileFields(identity);
  expect(phone.sharing.shouldProposeSharing()).toBe(true);
  await phone.sharing.requestSync(true);
  await phone.sharing.recordSharingDecision('REFUSE');
  await becomes(phone, 'refuse');
  // The refusal itself is sent to the account, after which the run stops before any merge. So the
  // check is for the profile's text, not for an absence of requests.
  await phone.sharing.requestSync(true);
  expect(sent.join()).not.toContain('KOFFI');

  await phone.sharing.recordSharingDecision('ACCEPTE');
  await becomes(phone, 'synchronise');
  expect(account(phone).profile).toMatchObject({ nom_prenoms: 'KOFFI Awa', classe_tenue: 'CM1' });
  await phone.sharing.recordSharingDecision('RETIRE');
  await phone.profile.saveTeacherProfileFields({ contact: '0701020304' });
  await phone.sharing.requestSync(true);
  expect(sent.join()).not.toContain('0701020304');
  expect(account(phone).consent?.decision).toBe('RETIRE');
});

/** Agreed with the account. */
async function share(phone: Phone): Promise<void> {
  // The profile is saved before consent, so the first exchange carries it whole. It leaves 'Abobo'
  // and 'Abidjan 1' as the agreed base against which later changes are compared.
  phone.sharing.start();
  await phone.profile.saveTeacherProfileFields({ ...identity, iepp: 'Abobo', drena: 'Abidjan 1' });
  await phone.sharing.recordSharingDecision('ACCEPTE');
  await becomes(phone, 'synchronise');
}

test('a correction is taken over; where the teacher has changed the same field, they choose', async () => {
  const phone = start();
  await share(phone);
  // Offline, so that both sides change before either sees the other. Online, 'Cocody' could reach
  // the account first, and the correction would then simply be taken over.
  phone.phone.offline = true;
  await phone.profile.saveTeacherProfileFields({ iepp: 'Cocody', contact: '0701020304' });
  await becomes(phone, 'enAttente');
  correct(phone, { iepp: 'Plateau', drena: 'Abidjan 2', directeur: 'TRAORE' });
  phone.phone.offline = false;
  await becomes(phone, 'conflit');
  // Against the base, `iepp` went from 'Abobo' to 'Cocody' here and to 'Plateau' there: a
  // conflict, and the phone keeps its text. `drena` and `directeur` changed only in the account
  // and are applied; `contact` changed only here and is sent.
  expect(phone.profile.currentTeacherProfile.value).toMatchObject({
    iepp: 'Cocody',
    drena: 'Abidjan 2',
    directorName: 'TRAORE',
  });
  expect(account(phone).profile).toMatchObject({ iepp: 'Plateau', contact: '0701020304' });

  const [conflict] = phone.sharing.pendingConflicts;
  expect(conflict).toEqual({ fieldKey: 'iepp', telephone: 'Cocody', administration: 'Plateau' });
  // After this sync the stored conflict holds 'Plateau 2', so a choice still carrying 'Plateau' no
  // longer matches and is dropped.
  correct(phone, { iepp: 'Plateau 2' });
  await phone.sharing.requestSync(true);
  await phone.sharing.recordConflictChoice(conflict!, 'ADMINISTRATION'); // of a value that holds no more
  expect(phone.sharing.status.value.conflictCount).toBe(1);
  await phone.sharing.recordConflictChoice(phone.sharing.pendingConflicts[0]!, 'TELEPHONE');
  await becomes(phone, 'synchronise');
  expect(account(phone).profile['iepp']).toBe('Cocody');
});

test('what is typed, chosen or withdrawn during a request holds', async () => {
  const clock = new SimulatedClock();
  const phone = start(testBackend({ clock }));
  await share(phone);
  // Holds the answer to `route` back, acts while the request is under way, then advances the clock
  // that the backend shares to let the answer through. `run` covers only the run under way; one
  // that `act` asks for follows unawaited.
  const during = async (route: string, act: () => Promise<void>) => {
    phone.backend.trouble.once(slow(3000), route);
    const run = phone.sharing.requestSync(true);
    await settle(20);
    await act();
    await clock.advance(3000);
    await run;
  };
  correct(phone, { drena: 'Abidjan 2' });
  // The phone's texts are read after the answer arrives, so 'Abidjan 3' meets 'Abidjan 2' over the
  // base 'Abidjan 1' and becomes a conflict instead of being overwritten.
  await during('GET /compte/profil', () => phone.profile.saveTeacherProfileFields({ drena: 'Abidjan 3' }));
  await becomes(phone, 'conflit');
  expect(phone.profile.currentTeacherProfile.value.drena).toBe('Abidjan 3');

  await phone.profile.saveTeacherProfileFields({ contact: '0701020304' });
  await becomes(phone, 'conflit');
  // Once the answer is in, the run finds consent gone and ends before pushing, so the account
  // keeps the earlier contact.
  await during('GET /compte/profil', async () => {
    await phone.profile.saveTeacherProfileFields({ contact: '0505050505' });
    await phone.sharing.recordSharingDecision('RETIRE');
  });
  await becomes(phone, 'retire');
  expect(account(phone).profile['contact']).toBe('0701020304');
  expect(phone.sharing.pendingConflicts).toEqual([]);
});

test('a refusal is shown and tried again; a phone without network waits, also across a restart', async () => {
  const phone = start();
  const mended = phone.backend.trouble.begin(refusing(503, 'PAUSE', 'Le service est en pause.'), 'POST /compte/profil');
  phone.sharing.start();
  await phone.profile.saveTeacherProfileFields(identity);
  await phone.sharing.recordSharingDecision('ACCEPTE');
  await becomes(phone, 'erreur');
  expect(phone.sharing.status.value.message).toBe('Le service est en pause.');
  mended();
  // Matches `retryAfter`: the retry timer is what starts the next run here.
  await phone.phone.clock.advance(5 * 60_000);
  await becomes(phone, 'synchronise');

  phone.phone.offline = true;
  await phone.profile.saveTeacherProfileFields({ contact: '0701020304' });
  // The first phone stays offline, so the contact can reach the account only through what `kept`
  // carried over.
  const later = start(phone.backend, phone.kept);
  later.sharing.start();
  await becomes(later, 'synchronise');
  expect(account(phone).profile['contact']).toBe('0701020304');
});

test('an answer without a profile empties nothing', async () => {
  const phone = start();
  await share(phone);
  const { fullName, iepp } = phone.profile.currentTeacherProfile.value;
  // JSON drops a property that is undefined, so the phone receives an answer with no `profil` at
  // all.
  phone.backend.trouble.once(async (handle) => {
    const answer = (await (await handle()).json()) as { data: object };
    return Response.json({ ...answer, data: { ...answer.data, profil: undefined } });
  }, 'GET /compte/profil');
  await phone.sharing.requestSync(true);
  expect(phone.profile.currentTeacherProfile.value).toMatchObject({ fullName, iepp });
});

test('consent is known to every phone of the account: given on one, withdrawn on the other', async () => {
  const first = start();
  await share(first);
  const second = start(first.backend);
  const session = (phone: Phone) => new SessionClient(phone.app.requests);
  // Linking comes before `second.sharing.start()`, because starting adopts the consent of
  // whichever account the phone belongs to at that moment.
  const { code } = await session(first).request('POST', '/compte/liaison/creer');
  await session(second).request('POST', '/compte/liaison/utiliser', { code });
  second.sharing.start();
  await becomes(second, 'synchronise');
  expect(second.profile.currentTeacherProfile.value).toMatchObject(identity);

  await second.sharing.recordSharingDecision('RETIRE');
  await becomes(second, 'retire');
  // 'retire' is published on the phone before the request is sent, so the account has to be polled
  // separately.
  await expect.poll(() => account(first).consent?.decision).toBe('RETIRE');
  // The first phone still remembers its acceptance. Its run fetches before it pushes, finds the
  // withdrawal there and adopts it, so this contact is never sent.
  await first.profile.saveTeacherProfileFields({ contact: '0701020304' });
  await becomes(first, 'retire');
  expect(account(first).profile['contact']).toBeUndefined();
});
