/*
 * Plays whole key sequences through the calculator and checks the display, the line that recalls
 * the operation and the formatting of numbers. Every sequence starts from the cleared state, so no
 * row depends on another.
 */
import { expect, test } from 'vitest';
import { cleared, pressKey, type CalculatorKey, type CalculatorState } from './calculator';
import { formatCalculatorNumber } from './format';

/**
 * One character is one key once the blanks are gone. Minus has to be typed as '−': a hyphen would
 * reach the last branch of applyOperator, and '9 - 3 =' would divide and show 3.
 */
const press = (keys: string, from: CalculatorState = cleared) =>
  Array.from(keys.replaceAll(' ', '')).reduce((state, key) => pressKey(state, key as CalculatorKey), from);

test.for([
  ['10 ÷ 3 =', '3,33333333333'],
  ['2 ÷ 3 =', '0,666666666667'],
  ['0,1 + 0,2 =', '0,3'],
  ['2 + 3 × 4 =', '20'],
  ['5 + × 4 =', '20'],
  ['9 + 1 = = =', '10'],
  ['3 − 5 = ± × 4 =', '8'],
  ['200 + 10 % =', '200,1'],
  ['200 + 10 % + 5 =', '205,1'],
  ['7 ÷ 0 =', 'Erreur'],
  ['7 ÷ 0 + % ± ⌫ =', 'Erreur'],
  ['7 ÷ 0 = 8 + 1 =', '9'],
  ['7 ÷ 0 = ,5', '0,5'],
  ['0 , , 5 ,', '0,5'],
  ['4 + ,5 =', '4,5'],
  ['0 ±', '0'],
  ['0, ± 5', '-0,5'],
  ['12 ± ⌫', '-1'],
  ['1 ± ⌫', '0'],
  ['0, ⌫', '0'],
  ['5 ± 0 ⌫ ⌫ 7', '7'],
  ['12 + ⌫', '12'],
  ['1234567,890123456 ±', '-1234567,89012345'],
  ['999999999999999 × 999999 =', '999999000000000000000'],
])('%s shows %s', ([keys, shown]) => {
  expect(press(keys!).display).toBe(shown);
});

test('the line above recalls the operation, in groups of three digits', () => {
  expect(press('1234567 + ').expressionLine).toBe('1\u00a0234\u00a0567 +');
  expect(press('2 + 3 × ').expressionLine).toBe('5 ×');
  expect(press('2 + 3 × 1000 =').expressionLine).toBe('5 × 1\u00a0000 =');
  expect(press('7 ÷ 0 =')).toMatchObject({ expressionLine: '', display: 'Erreur' });
});

test('numbers keep twelve digits and never show what the arithmetic adds', () => {
  // -1e-16 keeps its sign through toFixed(15), which leaves '-0' to be turned into '0'; from 1e21
  // on, String itself writes an exponent.
  const texts = [1e-16, -1e-16, -0, 1234567.891, 1.234567890123456e17, 1.23456789013e19, 1e21, Infinity, -1234];
  expect(texts.map((value) => formatCalculatorNumber(value).replaceAll('\u00a0', ' '))).toEqual([
    '0',
    '0',
    '0',
    '1 234 567,891',
    '123 456 789 012 000 000',
    '12 345 678 901 300 000 000',
    '1e+21',
    'Erreur',
    '-1 234',
  ]);
});
