/*
 * Checks that `printedMark` hands back the mark it was given, or three empty texts once the stored
 * flag says that the phone is a maker's. It answers at once from that flag, so a change shows in a
 * later call.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { printedMark } from './printedMark';

test("a phone of the makers leaves the foot of its sheets empty, offline too; a teacher's never does", async () => {
  const backend = testBackend();
  const { app, phone, kept } = startServices(backend);
  const footOf = (one: typeof app) => printedMark(one, ['EPP Cocody', '2026-2027', 'Koffi']).join();
  await app.requests.getJson('/appareil/statut'); // the phone is known from here on
  const [id, { devices, transaction }] = [await app.identity.getDeviceId(), backend.data];
  transaction(() => devices.set(id, { ...devices.get(id)!, administrator: true }));
  await expect.poll(() => footOf(app)).toBe(',,');

  phone.offline = true;
  expect(footOf(startServices(backend, kept).app)).toBe(',,');
  // Started without `kept`, so nothing is stored: the foot is full before the backend has
  // answered, and still is after its `false`.
  const teacher = startServices(backend).app;
  expect(footOf(teacher)).toBe('EPP Cocody,2026-2027,Koffi');
  await expect.poll(() => teacher.platform.preferences.getFlag('appareil_est_administrateur_v1')).toBe(false);
  expect(footOf(teacher)).toBe('EPP Cocody,2026-2027,Koffi');
});
