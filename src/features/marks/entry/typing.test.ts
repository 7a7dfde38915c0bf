import { expect, test } from 'vitest';
import { Typing } from './typing';

test('keys pressed while a mark is being stored belong to the next one', async () => {
  const typing = new Typing(() => 20);
  const stored: (number | undefined)[] = [];
  let finish: (how: 'stored' | 'failed') => void;
  let passed = 0;
  const next = (anew = true) =>
    typing.confirm(() => {
      const { mark } = typing;
      if (mark === undefined) {
        passed++;
        return;
      }
      void typing.store(async () => {
        if ((await new Promise((resolve) => (finish = resolve))) === 'failed')
          throw new Error('Le téléphone est plein.');
        stored.push(mark);
        typing.begin();
      }, 'Note non enregistrée : ');
    }, anew);
  const press = (...keys: ('1' | '5' | ',5')[]) => keys.forEach((key) => typing.press(key));
  const end = async (how: 'stored' | 'failed') => {
    finish(how);
    await Promise.resolve().then(() => Promise.resolve());
  };

  press('1', '5');
  next();
  next(false); // the finger trembled
  press('1', ',5');
  next();
  next(); // an absent pupil
  press('5');
  await end('stored');
  expect([stored, typing.text.value, typing.busy.value]).toEqual([[15], '1,5', true]);
  await end('stored');
  expect([stored, passed, typing.text.value, typing.busy.value]).toEqual([[15, 1.5], 1, '5', false]);

  next();
  press('1');
  await end('failed');
  expect([stored.length, typing.text.value]).toEqual([2, '5']);
  expect(typing.notice.value).toEqual({ text: 'Note non enregistrée : Le téléphone est plein.', isError: true });
});
