/*
 * Puts each value through the average and the mark format side by side, then checks the endings of
 * ranks.
 */
import { expect, test } from 'vitest';
import { formatDecimalComma, formatMark, rankWords } from './resultTexts';

// -1.255 is stored slightly nearer zero, but its nine decimals read 1.255000000, so 125 hundredths
// become 126. -0.004 loses its sign because only zeros are left.
test.each([
  [12, '12,00', '12'],
  [12.345, '12,35', '12,3'],
  [0.125, '0,13', '0,1'],
  [9.995, '10,00', '10,0'],
  [0.005, '0,01', '0,0'],
  [-0.004, '0,00', '0,0'],
  [-1.255, '-1,26', '-1,3'],
  [10.124999999999998, '10,13', '10,1'], // 10,125 after a division and a multiplication
  [12.75, '12,75', '12,8'],
  [null, '-', '-'],
  ['12', '-', '-'],
])('%s is shown as the average %s and as the mark %s', (value, average, mark) =>
  expect([formatDecimalComma(value), formatMark(value)]).toEqual([average, mark]),
);

test('ranks of girls and boys', () => {
  expect([rankWords(1, 'F'), rankWords(1, 'M'), rankWords(3, 'F'), rankWords(11, null)]).toEqual([
    '1re',
    '1er',
    '3ᵉ',
    '11ᵉ',
  ]);
});
