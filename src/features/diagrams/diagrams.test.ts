/*
 * Checks that the catalogue matches its picture files, then tests the search and the splitting of
 * titles on small examples.
 */
import { expect, test } from 'vitest';
import { findDiagrams, pictureOf, scienceDiagrams, splitDiagramTitle } from './diagrams';

test('every diagram of the catalogue has its picture', () => {
  // Without a minimum, an empty catalogue would pass the next check.
  expect(scienceDiagrams.length).toBeGreaterThan(20);
  expect(scienceDiagrams.filter((diagram) => !pictureOf(diagram))).toEqual([]);
});

// A blank search keeps everything. Numbers 1 and 4 are apart in the list but come out under one
// theme, and case and accents do not count.
test.each([
  ['  ', { 'Le corps humain': [1, 4], "L'eau": [2, 3] }],
  ['CORPS', { 'Le corps humain': [1, 4] }],
  ['état', { "L'eau": [3] }],
  ['etat', { "L'eau": [3] }],
])('searching « %s »', (search, found) => {
  const diagrams = [
    ['Le squelette', 'Le corps humain'],
    ["Le cycle de l'eau", "L'eau"],
    ["Les changements d'État", "L'eau"],
    ['La dent', 'Le corps humain'],
  ].map(([titre, theme], index) => ({ numero: index + 1, titre: titre!, theme: theme!, fichier: '' }));
  const themes = findDiagrams(diagrams, search).map((each) => [each.theme, each.diagrams.map(({ numero }) => numero)]);
  expect(Object.fromEntries(themes)).toEqual(found);
});

// Only a bracket that closes the title and has text before it is split off.
test.each([
  [' Le squelette (les os) ', ['Le squelette', '(les os)']],
  ['(les os)', ['(les os)']],
  ['La dent (coupe) humaine', ['La dent (coupe) humaine']],
])('the title « %s »', (title, parts) => expect(splitDiagramTitle(title)).toEqual(parts));
