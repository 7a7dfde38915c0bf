/*
 * Checks that the active school, the profile, the class hub and the backend agree on which school
 * the teacher works in. The tests start the app's services against a test backend, act through
 * them or directly on the API, then refresh and compare. Steps that go straight to the API are
 * followed by a refresh, because the active school learns of them only then.
 */
import { expect, test } from 'vitest';
import { slow } from '../../../backend/http/trouble';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { archiveSchool, createClass, createSchool, restoreSchool } from '../../data/client/schoolEdits';
import { settle, SimulatedClock } from '../../platform/simulated/simulatedClock';
import { teacherProfile } from '../../data/teacherProfile';
import { activeClass } from './activeClass';
import { activeSchool } from './activeSchool';
import { classHub } from './classHub';

/**
 * The first test also expects this year on the school that the app makes from the profile, so it
 * can't be changed here alone.
 */
const year = '2026-2027';
type Backend = ReturnType<typeof testBackend>;
/**
 * Reads the backend's own data, not the phone's, so it tells what has really arrived; undefined
 * while there is no account.
 */
const chosenThere = (backend: Backend) => backend.data.accounts.all()[0]?.activeSchool;

test('the school typed in the profile offline is made, kept, and chosen at the backend once it is there', async () => {
  const backend = testBackend();
  const { phone, app, kept } = startServices(backend);
  phone.offline = true;
  const schools = app.service(activeSchool);
  app.sync.start();
  schools.start();
  expect(await schools.applyProfileSchoolName(' EPP Plateau ')).toBe('creee');
  // The first name was stored without its outer spaces, so the same name now changes nothing
  // instead of making a second school.
  expect(await schools.applyProfileSchoolName('EPP Plateau')).toBe('inchangee');
  expect(schools.current.value).toMatchObject({ nom: 'EPP Plateau', annee_scolaire: year });
  expect(app.service(teacherProfile).currentTeacherProfile.value.school).toBe('EPP Plateau');
  await schools.applyProfileSchoolName('EPP Nouvelle');
  const { classes } = app.service(classHub).state.value;
  expect(classes?.schools.map(({ nom }) => nom)).toEqual(['EPP Plateau', 'EPP Nouvelle']); // a class can be added to it

  phone.offline = false;
  // Polled, because the school and the choice are sent in the background once the phone is online.
  await expect.poll(() => chosenThere(backend)).toBe(schools.current.value?.school_id);
  // A second start on the same kept storage must find the same school.
  expect(startServices(backend, kept).app.service(activeSchool).current.value).toEqual(schools.current.value);
  expect(phone.preferences.getText('ecole_active_v1')).toContain('"a_envoyer":false');
});

test('a refresh begun before the teacher chose does not undo the choice', async () => {
  const clock = new SimulatedClock();
  const backend = testBackend({ clock });
  const { app } = startServices(backend);
  const schools = app.service(activeSchool);
  const [first, second] = [
    await createSchool(app.api, { nom: 'EPP 1', annee_scolaire: year }),
    await createSchool(app.api, { nom: 'EPP 2', annee_scolaire: year }),
  ];
  await app.sync.requestSync();
  await schools.refreshActiveSchool();
  // With two schools and no choice made, none is picked for the teacher.
  expect(schools.current.value).toBeUndefined();
  // Deliberately not awaited, so that the second choice comes while the first is under way; the
  // last one must win at the backend.
  void schools.activateSchool(second.school_id);
  await schools.activateSchool(first.school_id); // while the other is being sent
  await expect.poll(() => chosenThere(backend)).toBe(first.school_id);

  // The refresh is held at its read of the settings, the second school is chosen meanwhile, and
  // the late answer arrives when the clock moves on by 3000. That answer was asked for before the
  // choice, so it must not bring « EPP 1 » back.
  backend.trouble.once(slow(3000), 'GET /settings');
  const refreshed = schools.refreshActiveSchool();
  await settle(20);
  await schools.activateSchool(second.school_id);
  await clock.advance(3000);
  await refreshed;
  expect([schools.current.value?.nom, chosenThere(backend)]).toEqual(['EPP 2', second.school_id]);
});

test('a name that two schools bear stays in the profile until the teacher chooses one of them', async () => {
  const { app } = startServices(testBackend());
  const schools = app.service(activeSchool);
  const profile = app.service(teacherProfile);
  // Made one after the other, as the indexes 0 and 2 used below depend on this order. The last two
  // names differ only in case, so « EPP COCODY » fits both.
  for (const nom of ['EPP 1', 'EPP Cocody', 'Epp cocody']) await createSchool(app.api, { nom, annee_scolaire: year });
  await schools.refreshActiveSchool();
  await schools.activateSchool(schools.schools.value[0]!.school_id);
  expect(await schools.applyProfileSchoolName('EPP COCODY')).toBe('inchangee');
  await profile.saveTeacherProfileFields({ school: 'EPP COCODY' });
  await schools.refreshActiveSchool();
  // The profile keeps the name as typed, while the active school remains the one chosen before.
  expect([profile.currentTeacherProfile.value.school, schools.current.value?.nom]).toEqual(['EPP COCODY', 'EPP 1']);
  await schools.applyProfileSchoolName('EPP 1');
  await schools.refreshActiveSchool();
  expect(profile.currentTeacherProfile.value.school).toBe('EPP 1');

  await schools.activateSchool(schools.schools.value[2]!.school_id);
  await schools.refreshActiveSchool();
  // Once one of the two is chosen, the profile takes its exact spelling.
  expect(profile.currentTeacherProfile.value.school).toBe('Epp cocody');
  // With `true` the active school is renamed rather than a new one made: there are still three
  // schools afterwards.
  expect(await schools.applyProfileSchoolName('EPP Cocody Nord', true)).toBe('renommee');
  await schools.refreshActiveSchool();
  expect(schools.schools.value.map(({ nom }) => nom)).toEqual(['EPP 1', 'EPP Cocody', 'EPP Cocody Nord']);
});

test('what is renamed or put away shows in the classes, the profile and the school of documents', async () => {
  const { app } = startServices(testBackend());
  const schools = app.service(activeSchool);
  const profile = app.service(teacherProfile);
  const [wrong, right] = [
    await createSchool(app.api, { nom: 'EPP FAUTE', annee_scolaire: year }),
    await createSchool(app.api, { nom: 'EPP JUSTE', annee_scolaire: year }),
  ];
  await createClass(app.api, right.school_id, { nom: 'CM1 A', niveau: 'CM1', annee_scolaire: year });
  await app.sync.requestSync();
  await app.service(classHub).load();
  await schools.refreshActiveSchool();
  await schools.activateSchool(wrong.school_id);
  // Polled, as the profile may follow a little after the choice.
  await expect.poll(() => profile.currentTeacherProfile.value.school).toBe('EPP FAUTE');

  await archiveSchool(app.api, wrong.school_id);
  await schools.refreshActiveSchool();
  // The only school left takes over without being chosen, and the profile goes with it.
  expect([schools.current.value?.nom, profile.currentTeacherProfile.value.school]).toEqual(['EPP JUSTE', 'EPP JUSTE']);

  await schools.applyProfileSchoolName('EPP LAGUNE', true);
  // No step here chose a class, yet one is active by now, and it must carry the new name of its
  // school.
  expect(app.service(activeClass).activeClassNotifier.value?.schoolName).toBe('EPP LAGUNE');
});

test('the active school that was put away is the active one again when it comes back, unless another was chosen', async () => {
  const { app } = startServices(testBackend());
  const schools = app.service(activeSchool);
  const [first, second, third] = [
    await createSchool(app.api, { nom: 'EPP 1', annee_scolaire: year }),
    await createSchool(app.api, { nom: 'EPP 2', annee_scolaire: year }),
    await createSchool(app.api, { nom: 'EPP 3', annee_scolaire: year }),
  ];
  await app.sync.requestSync();
  await schools.refreshActiveSchool();
  // Each row is a round on the same app: what is chosen while « EPP 1 » is away, and which school
  // is active once it is back. The first round ends with « EPP 1 » restored, so the second can
  // start from it again.
  for (const [chosen, expected] of [
    [undefined, 'EPP 1'],
    [third, 'EPP 3'],
  ] as const) {
    await schools.activateSchool(first.school_id);
    await archiveSchool(app.api, first.school_id);
    await schools.refreshActiveSchool();
    // « EPP 2 » steps in by itself, which doesn't count as a choice of the teacher: only the
    // second round, where « EPP 3 » is activated, keeps « EPP 1 » from returning.
    expect(schools.current.value?.school_id).toBe(second.school_id);
    if (chosen) await schools.activateSchool(chosen.school_id);
    await restoreSchool(app.api, first.school_id);
    await schools.refreshActiveSchool();
    expect(schools.current.value?.nom).toBe(expected);
  }
});
