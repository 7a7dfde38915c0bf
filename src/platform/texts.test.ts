/*
 * Checks the texts of a simulated phone through their order, their removal and a second phone on
 * the same storage.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from './simulated/simulatedPhone';

const phoneOf = (storage = newPhoneStorage()) =>
  simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage });

test('texts are read in the order in which they were written, and stay as they were on a full phone', async () => {
  const { texts, ...phone } = phoneOf();
  // Not awaited, so that the reading below has to queue behind all three.
  const writes = ['1', '2', '3'].map((text) => texts.write('journal/1::é', text));
  expect(await texts.read('journal/1::é')).toBe('3');
  expect(await Promise.all(writes)).toEqual([true, true, true]);
  // An empty text is a text, and must not read as a missing one.
  await texts.write('autre', '');
  expect(await texts.read('autre')).toBe('');
  expect(await texts.keys('journal/')).toEqual(['journal/1::é']);
  await texts.remove('autre');
  expect([await texts.read('autre'), await texts.keys('')]).toEqual([undefined, ['journal/1::é']]);
  expect(await phoneOf(phone.storage).texts.read('journal/1::é')).toBe('3');
});
