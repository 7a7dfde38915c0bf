/*
 * Checks that a text keeps 11 points while its longest word fits 1.3 cm, then shrinks, but never
 * below 5 points.
 */
import { expect, test } from 'vitest';
import { strategySize } from './strategySize';

test.each([
  ['TC', 11, 11],
  ['TC/TI/TG', 11, 11],
  ['', 11, 11],
  ['Petits groupes', 9, 10.9],
  ['Individuel', 7, 8],
  ['anticonstitutionnellement', 5, 5],
])('%s is written small enough for its column, and stays readable', (text, least, most) => {
  const size = strategySize(text, 1.3);
  expect(size).toBeGreaterThanOrEqual(least);
  expect(size).toBeLessThanOrEqual(most);
});
