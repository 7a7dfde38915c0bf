/*
 * Checks where `frenchSpaces` leaves an ordinary blank, the place where a line may end, and where
 * it puts a no-break one.
 */
import { expect, test } from 'vitest';
import { frenchSpaces } from './frenchSpaces';

test.each([
  ['Lire : « Awa » ; 5 % !', ['Lire :', '« Awa » ;', '5 % !']],
  ['de 08 h 30 à 10 h', ['de', '08 h 30', 'à', '10', 'h']],
  ['du 3 janvier au 1er mars', ['du', '3 janvier', 'au', '1er mars']],
  ['11 + 39 = 50 ou 5 + 1 = ……', ['11 + 39 = 50', 'ou', '5 + 1 = ……']],
  ['5 – 2 = …… ; 2 + …… = 10 ; …… × 3 = 6', ['5 – 2 = …… ;', '2 + …… = 10 ;', '…… × 3 = 6']],
  ['35 ÷ 4 = 8 reste 3 ; 267 137 …… 719 705', ['35 ÷ 4 = 8 reste 3 ;', '267 137 …… 719 705']],
  ['1 250 000 F – 175 F', ['1 250 000 F', '– 175 F']],
  ['07 08 09 10 11', ['07', '08', '09', '10', '11']],
])('%s is divided between its parts only', (text, parts) => {
  // Dashes come first: once the blanks are replaced, `– ` would no longer be found.
  const held = parts.map((part) => part.replaceAll('– ', '–\u2060 ').replaceAll(' ', '\u00A0'));
  expect(frenchSpaces(text).split(' ')).toEqual(held);
});

// The hyphen in « peut-être » follows a letter, not a blank, and stays as it is.
test('a suffix keeps its hyphen', () =>
  expect(frenchSpaces('les verbes en -ger, peut-être')).toBe('les verbes en -\u2060ger, peut-être'));
