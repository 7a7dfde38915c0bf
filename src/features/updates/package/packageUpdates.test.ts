/*
 * Plays whole updates on a simulated phone, from the announcement to the installer's events, and
 * looks at the state, the requests made, the files left and the installations started.
 * phoneWithPackages builds the phone, answers its requests from a queue and has already checked
 * for a new version when it returns. The tests then steer the controller and the simulated clock.
 * What Android reads from a package is set apart from the bytes served, so a download can be right
 * while its content is refused.
 */
import { expect, test } from 'vitest';
import { installedPackage, packageBytes, packageContent, sampleManifest } from '../../../../testing/samplePackage';
import { startServices } from '../../../../testing/startServices';
import type { JsonMap } from '../../../data/json';
import { settle } from '../../../platform/simulated/simulatedClock';
import { PackageError, type InstalledPackage, type PackageContent } from '../../../platform/platform';
import { updates } from '../updates';
import { PackageUpdates } from './packageUpdates';

/**
 * May also throw, as a fetch without a connection does.
 */
type Answer = (request: Request) => Response;
const whole = 'temporary/mises_a_jour/marelune-42.apk';
const partial = `${whole}.part`;
const noNetwork: Answer = () => {
  throw new TypeError('Failed to fetch');
};
const redirect = (location: string) => new Response(null, { status: 302, headers: { location } });

/** A phone with version 41, and places that announce and give version 42. */
async function phoneWithPackages({
  manifest = sampleManifest() as JsonMap | undefined,
  installed = installedPackage() as InstalledPackage,
  content = packageContent() as PackageContent | null,
  kept = undefined as Parameters<typeof startServices>[1],
} = {}) {
  /** What the next requests for the package get; then all of it. */
  const answers: Answer[] = [];
  // The Range header of each package request in order, null where the file was asked for from its
  // start. Its length is the number of requests; those for the manifest are not counted.
  const asked: (string | null)[] = [];
  const started = startServices(
    {
      fetch(request) {
        if (request.url.endsWith('mise-a-jour.json')) return Response.json(manifest ?? {});
        asked.push(request.headers.get('range'));
        // Each answer serves one request. Once the queue is empty the full package is given, so a
        // test queues just what goes wrong.
        return (answers.shift() ?? (() => new Response(packageBytes)))(request);
      },
    },
    kept,
  );
  const { app, phone } = started;
  phone.installedPackage = installed;
  // Set for both names, because a fresh download is verified under its partial name and a kept one
  // under its final name. With null neither is registered.
  if (content) for (const path of [whole, partial]) phone.packageFiles.set(path, content);
  const controller = app.service(updates);
  if (!(controller instanceof PackageUpdates)) throw new Error('this phone installs packages');
  // Makes the new version known before the test begins, so startUpdate has something to fetch. It
  // also sets the time from which the next check is counted.
  await controller.checkNow();
  const event = () => phone.preferences.getText('maj_integree_dernier_evenement');
  return { ...started, controller, answers, asked, event, state: () => controller.state.value };
}

test('a new version is fetched before it is asked for, then installed in one tap; the next launch tells it', async () => {
  const { controller, phone, state, event, kept } = await phoneWithPackages();
  await controller.keepUpToDate();
  // A background download becomes ready without showing a phase.
  expect(state()).toMatchObject({ phase: 'aucune', packageReady: true, backgroundDownload: false });
  expect(event()).toBe('42;telechargement;pret;2026-10-05');
  await controller.startUpdate();
  // The tap finds the package complete and passes straight on to the installer.
  expect([state().phase, phone.installations]).toEqual(['installation', [whole]]);
  phone.installEvent({ status: 'confirmation' });
  phone.installEvent({ status: 'annule' });
  // Cancelling does not cost the file: it stays ready for another try.
  expect(state()).toMatchObject({ phase: 'annulee', packageReady: true });
  phone.installEvent({ status: 'succes' });
  expect(state().phase).toBe('terminee');

  // The same storage with version 42 installed stands for the first launch after the update.
  const next = await phoneWithPackages({
    kept,
    installed: installedPackage({ versionCode: 42, versionName: '1.4.0' }),
  });
  expect(next.state()).toMatchObject({ justInstalled: true, message: 'Mise à jour installée : version 1.4.0.' });
  // The package is gone because its version is no longer above the installed one.
  expect([next.event(), kept.storage.files.has(whole)]).toEqual(['42;installation;reussie;2026-10-05', false]);
});

// Each row gives the answers to queue, the phase and part of the message to expect, and the ranges
// asked for. In the second row 3000 bytes arrive and the rest is requested, but the reply starts
// at byte 0. It is not appended, and a third request asks for the whole file.
test.for<[name: string, answers: Answer[], phase: string, message: string, asked: (string | null)[]]>([
  [
    'a cut transfer goes on where it ended',
    [
      () => new Response(packageBytes.slice(0, 3000)),
      () =>
        new Response(packageBytes.slice(3000), { status: 206, headers: { 'content-range': 'bytes 3000-4999/5000' } }),
    ],
    'installation',
    '',
    [null, 'bytes=3000-'],
  ],
  [
    'a server that ignores the range, or gives another, sends it all again',
    [
      () => new Response(packageBytes.slice(0, 3000)),
      () => new Response(packageBytes, { status: 206, headers: { 'content-range': 'bytes 0-4999/5000' } }),
    ],
    'installation',
    '',
    [null, 'bytes=3000-', null],
  ],
  ['three failures are got over', [noNetwork, noNetwork, noNetwork], 'installation', '', [null, null, null, null]],
  [
    'four are told',
    [noNetwork, noNetwork, noNetwork, () => new Response(null, { status: 503 })],
    'echec',
    'La connexion a été interrompue.',
    [null, null, null, null],
  ],
  ['a missing file ends it at once', [() => new Response(null, { status: 404 })], 'echec', 'introuvable', [null]],
  [
    'five redirects are followed',
    Array.from({ length: 5 }, () => () => redirect('/next.apk')),
    'installation',
    '',
    [null, null, null, null, null, null],
  ],
  [
    'not a sixth',
    Array.from({ length: 6 }, () => () => redirect('/next.apk')),
    'echec',
    'trop de redirections',
    [null, null, null, null, null, null],
  ],
  [
    'an insecure address is refused',
    [() => redirect('http://marelune.example/a.apk')],
    'refusee',
    'non sécurisée',
    [null],
  ],
  [
    'a file larger than announced is refused',
    [() => new Response(new Uint8Array(packageBytes.length + 1))],
    'refusee',
    'plus gros que prévu',
    [null],
  ],
  [
    'another file of the same size is refused',
    [() => new Response(new Uint8Array(packageBytes.length))],
    'refusee',
    'empreinte SHA-256 différente',
    [null],
  ],
])('%s', async ([, answers, phase, message, expectedRequests]) => {
  const { controller, phone, state, asked, answers: queue } = await phoneWithPackages();
  queue.push(...answers);
  // Not awaited yet: the pauses between attempts end only when the simulated clock is moved.
  const run = controller.startUpdate();
  // Lets the pending promises run first, so that the transfer has reached its first pause before
  // time moves.
  await settle(20);
  // Long enough for all the pauses in these rows, including the one with four failures.
  await phone.clock.advance(17_000);
  await run;
  expect(state().phase).toBe(phase);
  expect(state().message ?? '').toContain(message);
  expect(asked).toEqual(expectedRequests);
  const refused = phase === 'refusee';
  // Checks the refused rows alone; for the others the condition holds whatever files remain.
  expect(phone.storage.files.size === 0 || !refused, 'nothing refused stays').toBe(true);
  asked.length = 0;
  // The refused digest is remembered and equals that of the wanted package, so preparing stops
  // before any request.
  if (refused) await controller.prepareInBackground();
  expect(asked, 'a refused package is not fetched again by itself').toEqual([]);
});

const stranger = 'd'.repeat(64);
// The bytes served are right in every row. What differs is what Android reads from the file or
// from the installed application; null stands for a file it cannot read.
test.for<[content: Partial<PackageContent> | null, installed: Partial<InstalledPackage>, message: string]>([
  [null, {}, "n'est pas une application Android valide"],
  [{ packageName: 'com.autre' }, {}, "n'est pas une version du Marelune"],
  [{ versionCode: 43 }, {}, 'ne correspond pas à la version annoncée'],
  [{ certificates: [] }, {}, "n'a pas pu lire la signature"],
  [{}, { certificates: [] }, "n'a pas pu lire la signature"],
  [{ certificates: [stranger] }, {}, "ne correspond pas à celle de l'application installée"],
  [{ minSdk: 34 }, {}, "version d'Android plus récente"],
])('a package with %j on a phone with %j is refused', async ([content, installed, message]) => {
  const { controller, phone, state } = await phoneWithPackages({
    content: content && packageContent(content),
    installed: installedPackage(installed),
  });
  await controller.startUpdate();
  expect(state()).toMatchObject({ phase: 'refusee', packageReady: false, message: expect.stringContaining(message) });
  // One list for both: neither a file nor a started installation may remain.
  expect([...phone.storage.files.keys(), ...phone.installations]).toEqual([]);
});

test('a certificate that the manifest announces must have signed the package too; further ones do no harm', async () => {
  // The second certificate is not announced in the manifest, and the package is still accepted.
  const both = packageContent({ certificates: ['c'.repeat(64), stranger] });
  const accepted = await phoneWithPackages({ content: both });
  await accepted.controller.startUpdate();
  expect(accepted.state().phase).toBe('installation');
  // Here the manifest announces a certificate that the package does not carry.
  const refused = await phoneWithPackages({ manifest: sampleManifest({ certificats_sha256: [stranger] }) });
  await refused.controller.startUpdate();
  expect(refused.state().message).toContain('son certificat diffère de celui annoncé');
});

test('a transfer that is stopped goes on later; without room it does not begin', async () => {
  const { controller, phone, state, answers, asked } = await phoneWithPackages();
  // Gives 2000 bytes and never closes, so the transfer stays open until it is cancelled.
  const slow = new ReadableStream<Uint8Array>({ start: (body) => body.enqueue(packageBytes.slice(0, 2000)) });
  answers.push(() => new Response(slow));
  const run = controller.startUpdate();
  await expect.poll(() => state().receivedBytes).toBe(2000);
  controller.cancelDownload();
  // The stop is handled inside the run, so the promise resolves instead of rejecting.
  await run;
  expect(state()).toMatchObject({ phase: 'aucune', message: expect.stringContaining('Il reprendra') });
  // Of 5000 bytes 3000 are still to come. With 5000 for the installed copy and 50 MiB of reserve
  // that makes 52,436,800 bytes, more than the 50,000,000 free. Rounded up to whole MiB the
  // message says 51.
  phone.freeSpace = 50_000_000;
  await controller.startUpdate();
  expect(state().message).toContain('environ 51 Mo libres');
  delete phone.freeSpace;
  await controller.startUpdate();
  // Two requests in all: the attempt without room made none, and the last goes on from the 2000
  // bytes kept.
  expect([state().phase, asked]).toEqual(['installation', [null, 'bytes=2000-']]);
});

test("Android's permission is asked for, and the installation goes on when the teacher comes back", async () => {
  const { controller, phone, state } = await phoneWithPackages({
    installed: installedPackage({ canInstallPackages: false }),
  });
  await controller.startUpdate();
  expect([state().phase, phone.installations]).toEqual(['autorisation', []]);
  // Coming back without having granted the permission leaves everything as it was.
  await controller.resume();
  expect(state().phase).toBe('autorisation');
  phone.installedPackage = installedPackage();
  await controller.resume();
  // resume does not wait for the installation that it sets going, so the test polls for it.
  await expect.poll(() => phone.installations).toEqual([whole]);
  expect(state().phase).toBe('installation');
});

test('an installer that refuses the file has it deleted; any other failure keeps it', async () => {
  const { controller, phone, state } = await phoneWithPackages();
  // This code is not among the refusal codes, so the package stays for another try.
  phone.installFailure = new PackageError('ERREUR', 'Occupé.');
  await controller.startUpdate();
  expect(state()).toMatchObject({ phase: 'echec', message: 'Occupé.', packageReady: true });
  // The empty message also shows the fallback text.
  phone.installFailure = new PackageError('SIGNATURE_DIFFERENTE', '');
  await controller.startUpdate();
  expect(state()).toMatchObject({ phase: 'refusee', message: 'Installation impossible.', packageReady: false });
  expect(phone.storage.files.size).toBe(0);
  // An event without a known status counts as a failure, and its code picks the text.
  phone.installEvent({ status: '', code: 6 });
  expect(state().message).toContain('Espace de stockage insuffisant');
});

test('the announcement is asked for twice a day, after a failure every hour, and a clock that was ahead stops nothing', async () => {
  const { controller, phone, state } = await phoneWithPackages();
  const hour = 3_600_000;
  // Moves the clock on from where it stands, so the hours of successive calls add up.
  const checkedAfter = async (hours: number) => {
    const before = state().lastCheckAt;
    await phone.clock.advance(hours * hour);
    await controller.checkIfDue();
    // Tells of successful checks only: a failed one leaves the time of the last check as it was.
    return state().lastCheckAt !== before;
  };
  // Counted from the check made during setup: after 11 hours nothing is due, after 12 it is.
  expect([await checkedAfter(11), await checkedAfter(1)]).toEqual([false, true]);
  phone.offline = true;
  expect(await checkedAfter(12)).toBe(false);
  expect(state().checkStatus).toBe('horsLigne');
  phone.offline = false;
  // Half an hour after the failure is too early; a full hour is enough, although the last success
  // is much older.
  expect([await checkedAfter(0.5), await checkedAfter(0.5)]).toEqual([false, true]);
  // The kept time lies years ahead of the simulated clock. Waiting for it to pass would stop the
  // checks until then.
  await phone.preferences.setText('maj_integree_derniere_verification', '2030-01-01T00:00:00');
  expect(await checkedAfter(1)).toBe(true);
});
