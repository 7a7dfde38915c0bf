/*
 * Checks how a phone gets registered for messages: after a refusal of the explanation, after a
 * permission, and when a later step fails. The backend's list of tokens is what each test looks
 * at, with `null` for a phone that is known without one.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { startPush } from './push';

async function phoneWithPush() {
  const backend = testBackend();
  const started = await startApplication(backend);
  const tokens = () => backend.data.pushRegistrations.all().map(({ jeton }) => jeton);
  return { ...started, backend, tokens };
}

test('the permission is explained once; « Plus tard » asks for nothing', async () => {
  const { app, phone, screen, tokens } = await phoneWithPush();
  // Not awaited here, because it ends only after the dialog is answered.
  const starting = startPush(app);
  // Without this step the four seconds would pass before the timer for the explanation is set.
  await phone.clock.advance(0); // it has looked at the permission
  await phone.clock.advance(4000);
  fireEvent.click(await screen.findByText('Plus tard'));
  await starting;
  expect([tokens(), phone.pushPermission]).toEqual([[null], 'undetermined']);
  // The explanation is marked as seen, so there is neither a pause nor a dialog, though the
  // permission is still undetermined.
  await startPush(app); // ends without waiting for anybody
});

test('an allowed phone registers each of its tokens; a tapped message opens the notifications', async () => {
  const { app, phone, backend, screen, tokens } = await phoneWithPush();
  const starting = startPush(app);
  await phone.clock.advance(0); // it has looked at the permission
  await phone.clock.advance(4000);
  fireEvent.click(await screen.findByText('Autoriser'));
  await starting;
  expect(tokens()).toEqual([`push-${phone.storage.identifier}`]);
  // The registration of `lost` is refused and only logged; the next token must still get through.
  backend.trouble.once(refusing(500), 'POST /notifications/inscription');
  phone.newPushToken('lost');
  phone.newPushToken('new');
  await expect.poll(tokens).toEqual(['new']);
  phone.openPush({ data: {} });
  await screen.findByText(/^Aucune notification/);
});

test('a service that fails after the registration does not take the token back', async () => {
  const { app, phone, tokens } = await phoneWithPush();
  // A permission that is already given skips the explanation, so no clock has to be advanced.
  phone.pushPermission = 'authorised';
  // This step comes after the token was sent. Registering again without a token would replace it
  // by `null`.
  phone.push.launchMessage = () => Promise.reject(new Error('no service'));
  await startPush(app);
  expect(tokens()).toEqual([`push-${phone.storage.identifier}`]);
});
