/*
 * Checks `writeOver` on a simulated phone whose preferences already hold a text, whole in one test
 * and cut off in the other.
 */
import { expect, test } from 'vitest';
import { simulatedPhone } from '../platform/simulated/simulatedPhone';
import { readJsonMap } from './json';
import { writeOver } from './keptObject';

const key = 'formulaire';
function phoneWith(text: string) {
  const phone = simulatedPhone(() => Promise.reject(new Error('no network')));
  phone.storage.preferences.set(key, text);
  const again = simulatedPhone(() => Promise.reject(new Error('no network')), { storage: phone.storage });
  const add = (name: string) =>
    writeOver(again.preferences, key, () => {
      // Read only once the write runs, so the second of two adds begun together builds on the
      // first one's text. An unreadable text gives `undefined`, which spreads to nothing.
      const before = readJsonMap(again.preferences.getText(key));
      return again.preferences.setText(key, JSON.stringify({ ...before, [name]: true }));
    });
  return { phone: again, stored: again.storage.preferences, add };
}

test('what can be read is written over at once', () => {
  const { phone, add } = phoneWith('{"a":1}');
  // Not awaited: with a readable text `writeOver` reaches the write without a pause, and the next
  // line relies on that.
  void add('b');
  expect(phone.preferences.getText(key)).toBe('{"a":1,"b":true}');
});

test('what cannot be read stays until the phone has it under a second key, and no change is lost meanwhile', async () => {
  const { phone, stored, add } = phoneWith('{"a":');
  phone.full = true;
  expect(await add('b')).toBe(false);
  expect(stored.get(key)).toBe('{"a":');
  phone.full = false;
  expect(await Promise.all([add('b'), add('c')])).toEqual([true, true]);
  expect([stored.get(`${key}_illisible`), stored.get(key)]).toEqual(['{"a":', '{"b":true,"c":true}']);
});
