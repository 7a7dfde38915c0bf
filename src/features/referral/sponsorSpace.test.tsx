/*
 * Drives the whole application against a test backend, from the sponsor's screen down to the
 * requests. One test goes through offline, loaded and refused states in turn; the other starts
 * from an invitation link and ends on the support form.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import { firstAccount } from '../../../backend/sample/sampleSchool';
import { keepSampleSponsor } from '../../../backend/sample/sampleSponsor';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { referralLinks } from './referralLinks';

test('a sponsor follows what the code has earned; a failure keeps what is shown', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  await app.requests.getJson('/annonces'); // the phone is enrolled
  keepSampleSponsor(backend.data, firstAccount(backend.data));
  // Offline before the screen opens, so the first load fails with nothing to show and the wording
  // for that case appears.
  phone.offline = true;
  void app.navigator.open(routes.sponsorSpace);
  await screen.findByText("Pas de connexion au serveur. Votre espace parrain s'affichera au retour du réseau.");
  phone.offline = false;
  // Nothing is tapped after the network returns: the screen has to load again by itself.
  await screen.findByText('YAO Clarisse');
  await screen.findByText('12/10/26 · Validée');
  // The tile may hold no digits but those of 1 000; `\s` also matches a no-break space between the
  // thousands.
  expect(screen.getByText('Commissions', { selector: 'dt, span, p' }).parentElement?.textContent).toMatch(
    /^\D*1\s000\D*$/,
  );
  screen.getByText('Aucun retrait pour le moment.');
  fireEvent.click(screen.getByText('Inviter un collègue'));
  expect(phone.shared[0]?.text).toContain('/?ref=7K4M-XY2P');

  // Refusing one of the three lists is enough to fail the whole refresh, as they are awaited
  // together. The server's own sentence is then shown.
  backend.trouble.once(refusing(403, 'X', 'Votre espace est en vérification.'), 'GET /commerce/filleuls');
  fireEvent.click(screen.getAllByRole('button', { name: 'Actualiser' }).at(-1)!);
  await screen.findByText('Votre espace est en vérification.');
  screen.getByText('YAO Clarisse');
});

test('who came by an invitation sees its code, and how to become a sponsor', async () => {
  const { app, phone, screen } = await startApplication(testBackend());
  // Set before listening starts, since that is when the launch address is read.
  phone.launchAddress = 'https://marelune.example/?ref=7K4MXY2P';
  await app.service(referralLinks).listenReferralLinks();
  void app.navigator.open(routes.sponsorSpace);
  expect((await screen.findByRole('note')).textContent).toContain('7K4M-XY2P');
  fireEvent.click(await screen.findByText('Devenir parrain'));
  await screen.findByDisplayValue(/je souhaite devenir parrain/);
});
