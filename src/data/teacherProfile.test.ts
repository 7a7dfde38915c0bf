import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from '../platform/simulated/simulatedPhone';
import { settle } from '../platform/simulated/simulatedClock';
import { hasRequiredIdentityFields, sharedFields, teacherProfile } from './teacherProfile';

const start = (storage = newPhoneStorage()) => {
  const phone = simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage });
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
  await first.profile.setPhoto('documents/profil_utilisateur.jpg');
  const { profile } = start(first.storage);
  await settle();
  expect(profile.currentTeacherProfile.value).toMatchObject({ fullName: 'KOFFI Awa', contact: '𝟎𝟕', schoolYear: '' });
  expect(profile.currentTeacherProfile.value.photoPath).toBeUndefined();
  expect(hasRequiredIdentityFields(profile.currentTeacherProfile.value)).toBe(false);
  expect(sharedFields(profile.currentTeacherProfile.value)).toMatchObject({
    ecole: 'EPP Plateau',
    classe_tenue: 'CM1',
  });
});

test('a phone that is full says so', async () => {
  const { phone, profile } = start();
  phone.full = true;
  await expect(profile.saveTeacherProfileFields({ fullName: 'Awa' })).rejects.toThrow("n'a pas pu être enregistré");
});
