/*
 * Drives Typing through its keys and its ways of leaving a mark, with no screen and a total of 20.
 * In the first test each save hangs until the test ends it by hand, so keys and confirmations pile
 * up in between and are replayed in order. The second follows refused marks, which must neither be
 * stored nor be left until they are mended.
 */
import { expect, test } from 'vitest';
import type { Key } from './keypad';
import { Typing } from './typing';

test('keys pressed while a mark is being stored belong to the next one', async () => {
  const typing = new Typing(() => 20);
  const stored: (number | undefined)[] = [];
  let finish: (how: 'stored' | 'failed') => void;
  let passed = 0;
  const next = () =>
    typing.confirm(() => {
      // Set by the save alone, so goOn can tell a stored mark from a pupil who was passed over
      // with nothing typed.
      let isTyped = false;
      const save = async (mark: number) => {
        isTyped = true;
        if ((await new Promise((resolve) => (finish = resolve))) === 'failed')
          throw new Error('Le téléphone est plein.');
        stored.push(mark);
      };
      const goOn = () => {
        if (!isTyped) passed++;
        typing.begin();
      };
      void typing.storeThen(save, goOn, 'Note non enregistrée : ');
    });
  const press = (...keys: ('1' | '5' | ',5')[]) => keys.forEach((key) => typing.press(key));
  const end = async (how: 'stored' | 'failed') => {
    finish(how);
    // Lets the microtasks behind the save run, up to the replay of what waited, before anything is
    // expected.
    await Promise.resolve().then(() => Promise.resolve());
  };

  press('1', '5');
  next();
  press('1', ',5');
  next();
  next(); // an absent pupil
  press('5');
  await end('stored');
  // The replay stops at the first confirmation: 1 and ,5 give 1,5, whose save makes it busy again,
  // so the second confirmation and the 5 wait once more.
  expect([stored, typing.text.value, typing.busy.value]).toEqual([[15], '1,5', true]);
  await end('stored');
  expect([stored, passed, typing.text.value, typing.busy.value]).toEqual([[15, 1.5], 1, '5', false]);

  next();
  press('1');
  await end('failed');
  // A failure drops what waited: the 1 is gone and 5 stays, otherwise 51 would stand there.
  expect([stored.length, typing.text.value]).toEqual([2, '5']);
  expect(typing.notice.value).toEqual({ text: 'Note non enregistrée : Le téléphone est plein.', isError: true });
});

test.each<[string, Key[], Key[], number]>([
  ['155', ['1', '5', '5'], ['effacer'], 15],
  ['12,55', ['1', '2', ',5', '5', '5'], ['effacer'], 12.5],
  ['9,5,5', ['9', ',5', ',5'], ['effacer', 'effacer'], 9],
  ['35', ['3', '5'], ['effacer', 'effacer', '1', '5'], 15],
])('%s is shown and not stored, and the next mark does not complete it', async (text, typed, mended, mark) => {
  const typing = new Typing(() => 20);
  const stored: number[] = [];
  const leave = () =>
    typing.storeThen(
      async (value) => void stored.push(value),
      () => typing.begin(),
    );
  for (const key of typed) typing.press(key);
  await leave();
  // The digits of the next mark, 10,5: after a refusal they change nothing in the text.
  for (const key of ['1', '0', ',5'] as const) typing.press(key);
  await leave();
  expect([stored, typing.text.value]).toEqual([[], text]);
  expect(typing.notice.value?.text).toMatch(/^Note non enregistrée : effacez-la\. La note /);
  for (const key of mended) typing.press(key);
  await leave();
  expect([stored, typing.text.value, typing.notice.value]).toEqual([[mark], '', undefined]);
});
