/*
 * Drives the consent flow through the started application: accepting with nothing ticked,
 * accepting while the phone cannot store, then accepting for good and reading the conditions
 * again. The steps share one screen, so their order matters.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { dataConsent } from './dataConsent';

const failure = "L'acceptation n'a pas pu être enregistrée sur ce téléphone. Réessayez.";

test('pupils’ data are shown only once the phone has kept that the conditions are accepted', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { unasked: true });
  const accept = async () =>
    fireEvent.click((await screen.findAllByRole('button', { name: 'Accepter et continuer' })).at(-1)!);
  const tick = async () => fireEvent.click((await screen.findAllByLabelText(/^J'ai lu et compris/)).at(-1)!);
  await accept();
  expect(screen.queryByText(failure)).toBeNull(); // nothing is ticked yet
  phone.full = true;
  await tick();
  await accept();
  await screen.findByText(failure);
  // `check` reads the preferences again: had the failed record stayed in memory, its version would
  // match and this would be true.
  await app.service(dataConsent).check();
  expect(app.service(dataConsent).accepted.value).toBe(false);

  phone.full = false;
  // The box is still ticked from before.
  await accept();
  await screen.findByText(/^Aucune école enregistrée/);
  void app.navigator.open(routes.conditions);
  await screen.findByText('Conditions acceptées le 05/10/26 à 8 h 00, version 1 (21/10/2026).');
});
