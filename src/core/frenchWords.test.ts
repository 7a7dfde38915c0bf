/*
 * Checks amounts written out in French, from the limits at zero and one million to the plural s,
 * and the elision of « de ».
 */
import { expect, test } from 'vitest';
import { amountInFrenchWords, withDe } from './frenchWords';

// In 80080 the first eighty stands before « mille » and loses its s, while the last one ends the
// amount and keeps it.
test.each([
  [0, 'zéro'],
  [-5, 'zéro'],
  [17, 'dix-sept'],
  [21, 'vingt et un'],
  [22, 'vingt-deux'],
  [61, 'soixante et un'],
  [70, 'soixante-dix'],
  [71, 'soixante et onze'],
  [79, 'soixante-dix-neuf'],
  [80, 'quatre-vingts'],
  [81, 'quatre-vingt-un'],
  [91, 'quatre-vingt-onze'],
  [100, 'cent'],
  [101, 'cent un'],
  [180, 'cent quatre-vingts'],
  [200, 'deux cents'],
  [201, 'deux cent un'],
  [1000, 'mille'],
  [1001, 'mille un'],
  [71000, 'soixante et onze mille'],
  [80080, 'quatre-vingt mille quatre-vingts'],
  [200300, 'deux cent mille trois cents'],
  [22800, 'vingt-deux mille huit cents'],
  [999999, 'neuf cent quatre-vingt-dix-neuf mille neuf cent quatre-vingt-dix-neuf'],
  [1000000, '1000000'],
])('%d is written « %s »', (amount, words) => {
  expect(amountInFrenchWords(amount)).toBe(words);
});

// « Yves » and « OULAÏ » elide because a consonant follows the y or ou; « Yao » and « OUATTARA »
// have a vowel there.
test('« de » gives way before a vowel', () => {
  expect(['novembre', 'octobre 2026', 'Avril', 'août', 'Yves', 'OULAÏ Aya', 'Yao', 'OUATTARA Awa'].map(withDe)).toEqual(
    [...['de novembre', "d'octobre 2026", "d'Avril", "d'août", "d'Yves", "d'OULAÏ Aya", 'de Yao', 'de OUATTARA Awa']],
  );
});
