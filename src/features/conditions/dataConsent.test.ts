/*
 * Feeds raw stored texts to the consent service and checks what it makes of them.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { dataConsent } from './dataConsent';

// An older version is read back but not accepted; a bad date, a numeric version or plain text
// gives no record.
test.each([
  ['{"version":"1 (21/10/2026)","acceptee_le":"2026-10-21T07:05:00"}', true, '1 (21/10/2026)'],
  ['{"version":"0 (01/09/2025)","acceptee_le":"2025-09-01T07:05:00"}', false, '0 (01/09/2025)'],
  ['{"version":"1 (21/10/2026)","acceptee_le":"hier"}', false, undefined],
  ['{"version":1,"acceptee_le":"2026-10-21T07:05:00"}', false, undefined],
  ['accepté', false, undefined],
])('what the phone kept: %s', async (kept, accepted, version) => {
  const { app, phone } = startServices(testBackend());
  // Another key would leave `check` nothing to read, and the refused rows would prove nothing.
  await phone.preferences.setText(`protection_donnees_${await app.identity.getDeviceId()}`, kept);
  const consent = app.service(dataConsent);
  await consent.check();
  expect(consent.accepted.value).toBe(accepted);
  expect((await consent.loadDataProtectionAcceptance())?.version).toBe(version);
});
