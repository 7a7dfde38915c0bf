/*
 * Checks school and class edits on two kinds of phone. The first cannot open its database, so
 * creations, changes, trash and restoration have to work by requests alone, and the backend's
 * records are the proof. The second has a working store, and must show an archived class in its
 * own trash with and without a network.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { memoryDatabases } from '../memoryDatabases';
import { newPhoneStorage } from '../../platform/simulated/simulatedPhone';
import {
  archiveClass,
  archiveSchool,
  createClass,
  createSchool,
  restoreSchool,
  updateClass,
  updateSchool,
} from './schoolEdits';
import { loadTrash } from './trash';

test('a phone that cannot open its store edits schools and classes at the backend', async () => {
  const backend = testBackend();
  // Only `open` is replaced, and it rejects, which sends each edit below down the request road.
  const databases = { ...memoryDatabases(), open: () => Promise.reject(new Error('no database opens')) };
  const { api } = startServices(backend, { storage: newPhoneStorage(), databases }).app;
  const { school_id: schoolId } = await createSchool(api, { nom: '𝐄𝐏𝐏 1', annee_scolaire: '2026-2027' });
  const given = { nom: 'CM1', niveau: 'CM1', annee_scolaire: '2026-2027' } as const;
  // `as const` keeps 'CM1' a literal, as the type of `niveau` demands a level and not just a
  // string.
  const { classroom_id: classId } = await createClass(api, schoolId, given);
  // The year is not given and goes out as null; the backend still has 2026-2027 afterwards.
  await updateSchool(api, schoolId, { nom: 'EPP 2' });
  await updateClass(api, { schoolId, classId }, { nom: 'CM1 A' });
  expect(backend.data.schools.all()).toMatchObject([{ record: { nom: 'EPP 2', annee_scolaire: '2026-2027' } }]);
  expect(backend.data.classes.all()).toMatchObject([{ record: { ...given, nom: 'CM1 A' } }]);

  await archiveSchool(api, schoolId);
  // The class went with its school, yet the trash lists the school alone.
  expect((await loadTrash(api)).value).toMatchObject({ ecoles: [{ nom: 'EPP 2' }], classes: [], eleves: [] });
  await restoreSchool(api, schoolId);
  expect((await loadTrash(api)).value.ecoles).toEqual([]);
});

test('what was put away lies in the trash of the phone, also once the network is gone', async () => {
  const { app, phone, place } = await phoneWithClass();
  await archiveClass(app.api, place);
  const named = async () => (await loadTrash(app.api, { fromPhone: true })).value.classes.map(({ nom }) => nom);
  // `archiveClass` starts loading the trash without waiting for it, so the phone's copy may come a
  // moment later; hence the polling.
  await expect.poll(named).toEqual(['CM1 A']);
  phone.offline = true;
  // No `fromPhone` this time: the ordinary load has to fall back on the copy by itself.
  expect((await loadTrash(app.api)).value.classes).toHaveLength(1);
});
