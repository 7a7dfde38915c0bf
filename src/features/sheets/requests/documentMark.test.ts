/*
 * Follows the foot of a class document across three runs of one phone: a teacher's, then a
 * maker's, then a maker's without network. What carries the answer from run to run is the stored
 * flag.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { startServices } from '../../../../testing/startServices';
import { teacherProfile } from '../../../data/teacherProfile';
import { documentMark } from './documentMark';

test("the foot of a sheet names the class's own school and year; a phone of the makers leaves it empty, offline too", async () => {
  const { app, phone, kept, backend, place } = await phoneWithClass();
  // another school has become the active one since, in a later year
  const profile = { fullName: 'KOFFI Awa', school: 'EPP Deuxième', schoolYear: '2027-2028' };
  // The class keeps its own school and year; from the profile, the foot takes the teacher's name
  // alone.
  await app.service(teacherProfile).saveTeacherProfileFields(profile);
  const footOf = async (one: typeof app) => (await documentMark(one, place.classId)).join();
  const ofClass = 'EPP Cocody 3,2026-2027,KOFFI Awa';
  expect(await footOf(app)).toBe(ofClass);
  // Waits for the stored `false`: before the answer the flag is unset, which gives the same foot.
  await expect.poll(() => phone.preferences.getFlag('appareil_est_administrateur_v1')).toBe(false);
  expect(await footOf(app)).toBe(ofClass);

  const [id, { devices, transaction }] = [await app.identity.getDeviceId(), backend.data];
  transaction(() => devices.set(id, { ...devices.get(id)!, administrator: true }));
  const restarted = startServices(backend, kept).app;
  // Polled because the first calls still read the `false` of the earlier run.
  await expect.poll(() => footOf(restarted)).toBe(',,');
  phone.offline = true;
  expect(await footOf(startServices(backend, kept).app)).toBe(',,');
});
