/*
 * Checks the teacher's profile on a simulated phone without network: what is published, what
 * survives a restart and what the account would be told. A restart is a second call of start with
 * the same storage, which makes the new profile read what the first one wrote.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from '../platform/simulated/simulatedPhone';
import { SimulatedClock } from '../platform/simulated/simulatedClock';
import { hasRequiredIdentityFields, teacherProfile } from './teacherProfile';

const start = (storage = newPhoneStorage(), clock = new SimulatedClock()) => {
  const phone = simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage, clock });
  return { phone, storage, profile: teacherProfile({ platform: phone }) };
};

test('the profile is there after a restart, in plain letters, without a photo that is gone', async () => {
  const first = start();
  await first.profile.saveTeacherProfileFields({
    fullName: '𝐊𝐎𝐅𝐅𝐈 Awa',
    school: ' EPP Plateau ',
    contact: '𝟎𝟕',
    classHeld: 'CM1',
  });
  // No such file exists on this phone. The path is shown at first and withdrawn once the file's
  // size has been looked up, hence the poll below.
  await first.profile.setPhoto('documents/profil_utilisateur.jpg');
  const { profile } = start(first.storage);
  await expect.poll(() => profile.currentTeacherProfile.value.photoPath).toBeUndefined();
  expect(profile.currentTeacherProfile.value).toMatchObject({ fullName: 'KOFFI Awa', contact: '𝟎𝟕', schoolYear: '' });
  // Three of the four required texts are there; the school year is missing.
  expect(hasRequiredIdentityFields(profile.currentTeacherProfile.value)).toBe(false);
  expect(profile.sharedTexts()).toMatchObject({
    ecole: 'EPP Plateau',
    classe_tenue: 'CM1',
  });
});

test('a phone that is full says so', async () => {
  const { phone, profile } = start();
  phone.full = true;
  await expect(profile.saveTeacherProfileFields({ fullName: 'Awa' })).rejects.toThrow("n'a pas pu être enregistré");
});

test('the school year goes on once it is over; the account is told what was entered', async () => {
  const { storage, profile } = start();
  await profile.saveTeacherProfileFields({ schoolYear: '2026-2027' });
  // The year in force is worked out from the clock and never written, so the account still gets
  // the year entered, and a later start with an earlier date shows it again.
  const later = start(storage, new SimulatedClock('2027-10-05T08:00:00')).profile;
  expect(later.currentTeacherProfile.value.schoolYear).toBe('2027-2028');
  expect(later.sharedTexts().annee_scolaire).toBe('2026-2027');
  expect(start(storage).profile.currentTeacherProfile.value.schoolYear).toBe('2026-2027'); // its date was wrong
});
