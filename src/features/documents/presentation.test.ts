/*
 * Pins the wording of sizes, moments and removal notices at their limits.
 */
import { expect, test } from 'vitest';
import { createdText, leavingText, sizeText } from './presentation';

test.each([
  [0, '0 Ko'],
  [1, '1 Ko'],
  [1_048_575, '1024 Ko'],
  [1_048_576, '1.0 Mo'],
  [1_600_000, '1.5 Mo'],
])('%d bytes are shown as %s', (bytes, text) => {
  expect(sizeText(bytes)).toBe(text);
});

test('the moment of a document is told in local time', () => {
  expect(createdText(new Date('2026-10-05T08:05:00').toISOString())).toBe('Créé le 05/10/26 à 8\u00a0h\u00a005');
});

test('a document tells when it goes, in its last week only', () => {
  // 4 to 12 February is eight days, so nothing is said; from the 5th it is seven, and the notice
  // appears.
  expect(leavingText('2027-02-12', '2027-02-04')).toBeUndefined();
  expect(leavingText('2027-02-12', '2027-02-05')).toContain('vendredi 12 février');
});
