/*
 * Drives a simulated clock and hides the simulated phone to check when typed work reaches the
 * preferences.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from '../platform/simulated/simulatedPhone';
import { BegunWork } from './begunWork';

test('what was typed is stored when the typing pauses, and at once when the teacher leaves the application', async () => {
  const storage = newPhoneStorage();
  const phone = simulatedPhone(() => Promise.reject(new Error()), { storage });
  const begun = new BegunWork(phone, 'commence');
  const type = (text: string) => begun.keepSoon(() => JSON.stringify({ text }));
  type('Un');
  phone.hide();
  expect(storage.preferences.get('commence')).toBe('{"text":"Un"}');
  type('Deux');
  await phone.clock.advance(500);
  expect(begun.read()).toEqual({ text: 'Deux' });
  type('Trois');
  // Cancels the waiting timer and hidden listener too; otherwise hiding the phone or the next 500
  // ms would write 'Trois' back.
  begun.forget();
  phone.hide();
  await phone.clock.advance(500);
  expect(begun.read()).toBeUndefined();
});
