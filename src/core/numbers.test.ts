/*
 * Checks how rates are shown and how typed numbers are read.
 */
import { expect, test } from 'vitest';
import { formatRate, typedNumber } from './numbers';

test.each([
  [87.5, '87,5 %'],
  [100, '100,0 %'],
  [0, '0,0 %'],
  [undefined, '–'],
])('the rate %s', (rate, expected) => expect(formatRate(rate)).toBe(expected));

// Points group thousands only after a first digit from 1 to 9: `1.500` is 1500, but `0.150` stays
// 0.15.
test.each([
  ['', null],
  [' ', null],
  ['1\u00a0250,5', 1250.5],
  [' 6.25 ', 6.25],
  ['6,', 6],
  ['1.500', 1500],
  ['1.250,5', 1250.5],
  ['0.150', 0.15],
  ['-1.200', -1200],
  ['0,,15', undefined],
  ['1250,,5', undefined],
  ['12,5,', undefined],
  ['Sac', undefined],
  [',', undefined],
])('« %s » is %s', (text, value) => expect(typedNumber(text)).toBe(value));

test('a point is a decimal where that is usual; half a pupil is no number', () => {
  expect(typedNumber('5.625', { decimalPoint: true })).toBe(5.625);
  // Empty text gives `null` even for whole numbers, as that answer comes before the check that
  // refuses `19,5`.
  expect(['19', '1.500', '1 500', '19,5', '2x', ''].map((text) => typedNumber(text, { whole: true }))).toEqual([
    ...[19, 1500, 1500, undefined, undefined, null],
  ]);
});
