/*
 * Pins down which colours `adaptColorForDark` keeps and which it turns grey.
 */
import { expect, test } from 'vitest';
import { adaptColorForDark } from './colors';

// Pale red has a chroma of 22 out of 251, far below 0.45, so it becomes grey.
test.each([
  ['grey', '#121212', '#121212'],
  ['near-grey', '#ececec', '#ececec'],
  ['black', '#000000', '#000000'],
  ['strong red', '#e53935', '#e53935'],
  ['strong red on the other side of the circle', '#e5354a', '#e5354a'],
  ['pale red', '#fbe5e7', '#eaeaea'],
  ['green', '#1c7452', '#5f5f5f'],
  ['gold', '#dda23c', '#a7a7a7'],
  ['blue, half transparent', '#2c67ae80', '#60606080'],
])('in the dark theme: %s', (_, color, adapted) => {
  expect(adaptColorForDark(color)).toBe(adapted);
});
