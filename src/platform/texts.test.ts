import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from './simulated/simulatedPhone';

const phoneOf = (storage = newPhoneStorage()) =>
  simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage });

test('texts are read in the order in which they were written, and stay as they were on a full phone', async () => {
  const { texts, ...phone } = phoneOf();
  const writes = ['1', '2', '3'].map((text) => texts.write('journal/1::é', text));
  expect(await texts.read('journal/1::é')).toBe('3');
  expect(await Promise.all(writes)).toEqual([true, true, true]);
  await texts.write('autre', '');
  expect(await texts.read('autre')).toBe('');
  expect(await texts.keys('journal/')).toEqual(['journal/1::é']);
  await texts.remove('autre');
  expect([await texts.read('autre'), await texts.keys('')]).toEqual([undefined, ['journal/1::é']]);
  expect(await phoneOf(phone.storage).texts.read('journal/1::é')).toBe('3');
});

test('what older versions kept in the preferences moves over, wherever that was interrupted', async () => {
  const phone = phoneOf();
  const { preferences, texts } = phone;
  for (const key of ['r_moved', 'r_begun', 'r_full', 'r_changed', 'r_removed', 'other'])
    await preferences.setText(key, `former ${key}`);
  phone.storage.texts.set('r_begun', 'former r_begun');
  expect(await texts.read('r_full')).toBe('former r_full');
  await texts.write('r_changed', 'new');
  await texts.remove('r_removed');

  phone.full = true;
  await expect(texts.takeOver(/^r_/)).rejects.toThrow('full');
  expect(await texts.write('r_full', 'refused')).toBe(false);
  expect(await texts.read('r_full')).toBe('former r_full');

  phone.full = false;
  await texts.takeOver(/^r_/);
  expect(preferences.keys()).toEqual(['other']);
  const kept = await phoneOf(phone.storage).texts.keys('r_');
  expect(kept).toEqual(['r_begun', 'r_changed', 'r_full', 'r_moved']);
  expect(await Promise.all(kept.map((key) => texts.read(key)))).toEqual([
    'former r_begun',
    'new',
    'former r_full',
    'former r_moved',
  ]);
});
