/*
 * Runs one phone through resumeAfterReinstall four times against a test backend: offline, with an
 * account that has no classes, with the done flag already set, and with that flag removed. The
 * steps build on each other through the shared phone preferences and backend data, so their order
 * matters.
 */
import { expect, test } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { activeClass, classHub, resumeAfterReinstall } from '.';

test('a phone that was installed anew takes up a class of this year, once the network is there', async () => {
  const backend = testBackend();
  const { phone, app } = startServices(backend);
  phone.offline = true;
  await expect(resumeAfterReinstall(app)).rejects.toThrow(/Pas de connexion/);
  expect(phone.preferences.getFlag('reprise_installation_faite_v1')).toBeUndefined();

  phone.offline = false;
  await phone.clock.advance(30_000);
  await app.api.getMainStore();
  await resumeAfterReinstall(app);
  const account = firstAccount(backend.data);
  expect(app.service(activeClass).activeClassNotifier.value).toBeUndefined();

  // The school of 2025-2026 is stored first, so the later pick of CM1 A shows that this year's
  // classes are put ahead of the stored order.
  keepSchool(backend.data, account, sampleSchool({ classes: { CM2: 1 }, annee_scolaire: '2025-2026' }));
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 2 }, random: seededRandom(2) }));
  await resumeAfterReinstall(app); // an account without classes was an answer too
  expect(app.service(activeClass).activeClassNotifier.value).toBeUndefined();
  await phone.preferences.remove('reprise_installation_faite_v1');
  // The hub still answers with an empty list although two schools are stored by now. The reread
  // after the class is set is what lets the last expectation find both classes.
  expect((await app.service(classHub).classes()).entries).toEqual([]);
  await resumeAfterReinstall(app);
  expect(app.service(activeClass).activeClassNotifier.value).toMatchObject({
    name: 'CM1 A',
    level: 'CM1',
    schoolYear: '2026-2027',
  });
  expect((await app.service(classHub).classes()).entries).toHaveLength(2);
});
