/*
 * Checks the typing rules on plain text: what each key makes of it or why it is refused, and how
 * erasing steps back.
 */
import { expect, test } from 'vitest';
import { applyKey, backspace } from './keypad';

// Out of 12,5, the text 12 still takes the half point, since the result equals the total, but a 9
// would make 129.
test.each([
  ['', '7', 20, { text: '7' }],
  ['', ',5', 20, { text: '0,5' }],
  ['0', '7', 20, { text: '7' }],
  ['1', '0', 10, { text: '10' }],
  ['10', '0', 10, { refusal: 'La note ne peut pas dépasser 10.' }],
  ['10', ',5', 10, { refusal: 'La note ne peut pas dépasser 10.' }],
  ['12', ',5', 12.5, { text: '12,5' }],
  ['12', '9', 12.5, { refusal: 'La note ne peut pas dépasser 12,5.' }],
  ['9,5', ',5', 10, { refusal: 'La note a déjà un demi-point.' }],
  ['9,5', '1', 10, { refusal: 'La note est complète : effacez pour la changer.' }],
])('%o then %s, out of %d', (text, key, total, expected) => {
  expect(applyKey(text, key, total)).toEqual(expected);
});

test('the half point is erased as one', () => {
  expect(['12,5', '12', '1', ''].map(backspace)).toEqual(['12', '1', '', '']);
});
