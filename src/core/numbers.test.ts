import { expect, test } from 'vitest';
import { formatRate } from './numbers';

test.each([
  [87.5, '87,5 %'],
  [100, '100,0 %'],
  [0, '0,0 %'],
  [undefined, '–'],
])('the rate %s', (rate, expected) => expect(formatRate(rate)).toBe(expected));
