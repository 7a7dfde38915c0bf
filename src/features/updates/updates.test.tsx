/*
 * Drives updates through a simulated phone and a test backend, then reads the screen, the phone's
 * counters or the controller's state. The tests change what the phone or backend will answer,
 * trigger a check, a tap or a clock step, and poll until the asynchronous work shows. Where a test
 * must prepare the phone before updates are watched, it starts the application itself instead of
 * using startWatched.
 */
import { createElement } from 'react';
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { installedPackage } from '../../../testing/samplePackage';
import { startApplication } from '../../../testing/startApplication';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { settle } from '../../platform/simulated/simulatedClock';
import { routes } from '../../routes';
import { watchUpdates } from '../../start/updates';
import { useLeaveGuard } from '../../ui/navigator';
import { homeNotices } from '../notifications';
import { PackageUpdates } from './package/packageUpdates';
import { updates } from './updates';

async function startWatched() {
  const backend = testBackend();
  const started = await startApplication(backend);
  watchUpdates(started.app);
  return { ...started, backend };
}

test('a new version is proposed over every screen, put off, proposed again, and loaded once all is written', async () => {
  const { app, phone, screen, tap } = await startWatched();
  // A guard that answers false stands for work that may not be left yet.
  const typed = () => Promise.resolve(false);
  const Unsaved = () => createElement('p', null, useLeaveGuard(true, typed) ?? 'une fiche commencée');
  void app.navigator.show(createElement(Unsaved));
  await screen.findByText('une fiche commencée');
  phone.newVersion({ news: ['Une carte de plus'] });
  // Waiting for the notice proves that build 2 has been detected before the update is started;
  // otherwise the check that nothing appears could pass too early.
  await expect.poll(() => app.service(homeNotices).notices.value.map(({ key }) => key)).toEqual(['maj:2']);
  await app.service(updates).startUpdate();
  expect([screen.queryByText('Nouvelle version disponible'), phone.restarts], 'unsaved work comes first').toEqual([
    null,
    0,
  ]);

  // Closing the screen takes its guard away, and the proposal that was held back can appear.
  app.navigator.close(app.navigator.routes.value[0]!.id);
  await screen.findByText('Une carte de plus');
  await tap(/^Plus tard \(encore 2 jours\)$/);
  await expect.poll(() => screen.queryByTestId('ecran_proposition_maj')).toBeNull();
  // Six hours and a return to the application are enough for the postponed proposal to come back.
  await phone.clock.advance(6 * 3_600_000);
  phone.resume();
  // The write is deliberately not awaited: finding "12" in storage after the restart shows that
  // pending writes are finished before the application is loaded again.
  void phone.preferences.setText('une_note', '12');
  await tap('Mettre à jour maintenant');
  await expect.poll(() => phone.restarts).toBe(1);
  expect(phone.storage.preferences.get('une_note')).toBe('12');
});

test('a refused version stops every screen, once what is typed there is kept, until there is another', async () => {
  const { app, phone, screen, backend, tap } = await startWatched();
  void app.navigator.open(routes.about);
  const typing = app.navigator.routes.value[0]!.id;
  // The guard is set on the open route directly, so that the refusal arrives while that screen may
  // not be left.
  app.navigator.prepareLeave(typing, { guard: () => false });
  backend.versions = { minimumBuild: 2, message: 'Version trop ancienne.' };
  await app.version.fetchVersionEvaluation();
  await settle();
  // The pending work is settled first, so an empty cover means that the gate was held back and not
  // merely late.
  expect(app.navigator.cover.value).toBeNull();
  app.navigator.prepareLeave(typing, { guard: undefined });
  await screen.findByText('Version trop ancienne.');
  // Going back must neither lift the gate nor close the screen beneath it.
  phone.back();
  await settle();
  expect(app.navigator.routes.value).toHaveLength(1);
  await tap("Recharger l'application");
  await expect.poll(() => phone.restarts).toBe(1);
  // With no newer version known the gate could only reload; once one is announced, its button
  // names it and causes the second restart.
  phone.newVersion();
  await tap('Mettre à jour maintenant (1.1.0)');
  await expect.poll(() => phone.restarts).toBe(2);
  // An evaluation without a minimum build lifts the refusal at the next check.
  backend.versions = {};
  await tap('Vérifier à nouveau');
  await expect.poll(() => screen.queryByTestId('ecran_maj_bloquante')).toBeNull();
});

test('a new version that finds no room is told where a version is looked for, and where this one is refused', async () => {
  const { app, phone, screen, backend, tap } = await startWatched();
  phone.lackRoom({ what: 'next', bytes: 3_000_000 });
  void app.navigator.open(routes.updates);
  // A function, so that each poll reads the card again. The text runs names and values together,
  // hence "Dernière versionInconnue" in the pattern below.
  const state = () => screen.getByTestId('maj_carte_etat').textContent;
  await tap('Vérifier les mises à jour');
  await expect.poll(state).toMatch(/Dernière versionInconnue.*Une nouvelle version manque de place/);
  await screen.findByText(/^Espace de stockage insuffisant/);

  backend.versions = { minimumBuild: 2 };
  await app.version.fetchVersionEvaluation();
  // Queries are limited to the gate because the update screen beneath it can show the same
  // sentence about storage.
  const gate = within(await screen.findByTestId('ecran_maj_bloquante'));
  await gate.findByText(/^Espace de stockage insuffisant/);
  expect(gate.queryByText(/service client|Recharger/)).toBeNull();
  // Room is given back before the version is announced, so that this time it can be fetched.
  phone.lackRoom();
  phone.newVersion();
  await gate.findByText('Mettre à jour maintenant (1.1.0)');
});

test('a host that does not say what is installed leaves the address of the new version', async () => {
  const backend = testBackend();
  const { fetch } = backend;
  // Only the request for the release file fails; the evaluation still comes from the test backend,
  // whose download address is then the one remaining way to the version.
  const places = (request: Request) =>
    request.url.endsWith('mise-a-jour.json') ? new Response(null, { status: 404 }) : fetch(request);
  const { app, phone, screen } = await startApplication({ fetch: places });
  phone.installedPackage = 'unknown';
  watchUpdates(app);
  const download = 'https://marelune.example/version';
  // The first address is not a web address and must lead to the customer service text; only the
  // second may become a link.
  for (const address of ['javascript:alert(1)', download]) {
    backend.versions = { minimumBuild: 2, download: address };
    await app.version.fetchVersionEvaluation();
    await screen.findByText(address === download ? /secours/ : /Contactez le service client/);
  }
  fireEvent.click(screen.getByTestId('porte_lien_secours'));
  // Comparing the whole list shows that one tap opened one link and that nothing was opened before
  // it.
  expect(phone.openedLinks).toEqual([download]);
});

test('a recommended version is a line that can be closed, a required one stays', async () => {
  const { app, phone, screen, backend, tap } = await startWatched();
  const evaluate = () => app.version.fetchVersionEvaluation();
  const download = 'https://marelune.example/version';
  // The address is also in the message, to show that it is cut from the sentence: "Version 1.1 :"
  // is all that remains.
  backend.versions = { latestBuild: 2, message: `Version 1.1 : ${download}`, download };
  await evaluate();
  await screen.findByText(/^Version\s1\.1\s:$/);
  await tap('Mettre à jour');
  await screen.findByText(/n'est pas encore disponible/);
  // The same button is tapped twice, so that having no version and having no connection are told
  // apart.
  phone.offline = true;
  await tap('Mettre à jour');
  await screen.findByText(/Pas de connexion/);
  phone.offline = false;
  await tap('Fermer');
  expect(screen.queryByTestId('bandeau_mise_a_jour')).toBeNull();
  // A minimum build with a refusal date is announced in the same line, but without the button that
  // closes it.
  backend.versions = { minimumBuild: 2, refusedFrom: '2026-10-09' };
  await evaluate();
  await screen.findByText('Une mise à jour est requise prochainement.');
  expect(screen.queryByRole('button', { name: 'Fermer' })).toBeNull();
});

test('« Mises à jour » tells what is known, and no more', async () => {
  const { app, phone, screen, tap } = await startWatched();
  // The connection is cut before the screen opens, because opening it runs the first check.
  phone.offline = true;
  void app.navigator.open(routes.updates);
  await screen.findByText(/Hors connexion\s: vérification impossible/);
  await screen.findByText('Inconnue');
  phone.offline = false;
  // A tap checks at once, although the failed attempt was moments ago: checkNow does not ask
  // whether a check is due.
  await tap('Vérifier les mises à jour');
  await expect.poll(() => screen.getByTestId('maj_carte_etat').textContent).toContain('Votre application est à jour');
});

test("Android's permission for later updates is asked for once, on the second day", async () => {
  const { app, phone, screen } = await startApplication(testBackend());
  phone.installedPackage = installedPackage({ canInstallPackages: false });
  const controller = new PackageUpdates(app);
  // The first question only notes the moment, so its age is 0 and the answer is no. Updates are
  // not watched yet, which leaves the clock step below to decide.
  expect(await controller.shouldProposeInstallPermission()).toBe(false);
  // Exactly 24 hours meets the limit, which is inclusive.
  await phone.clock.advance(24 * 3_600_000);
  watchUpdates(app);
  fireEvent.click(await screen.findByRole('button', { name: 'Autoriser' }));
  await expect.poll(() => phone.installPermissionAsked).toBe(1);
  // This controller is not the one that the application uses; it answers no because the proposal
  // was noted in the preferences they share.
  expect(await controller.shouldProposeInstallPermission()).toBe(false);
});

test('a version that was loaded and did not come is told, and keeps nobody out', async () => {
  const { phone, app, kept } = startServices(testBackend());
  phone.newVersion();
  await app.service(updates).startUpdate();

  // Starting new services on what the first ones kept imitates a restart after which the installed
  // version is still the old one.
  const after = startServices(testBackend(), kept);
  after.phone.newVersion();
  const controller = after.app.service(updates);
  await controller.load();
  // Even after 72 hours the failed update can still be put off, so the proposal does not lock
  // anyone out.
  await after.phone.clock.advance(72 * 3_600_000);
  expect(controller.state.value).toMatchObject({ phase: 'echec', packageReady: true });
  expect([controller.proposes, controller.mayPostpone]).toEqual([true, true]);
  // Once build 1 is announced instead, nothing newer remains, and both the failure and its message
  // are cleared.
  after.phone.newVersion({ build: 1 });
  await expect.poll(() => controller.state.value.phase).toBe('aucune');
  expect(controller.state.value.message).toBeUndefined();
});
