/*
 * Checks the recasing of names typed in capitals.
 */
import { expect, test } from 'vitest';
import { capitaliseAllCapsName } from './names';

// Hyphens, apostrophes and blanks each start a new word.
test.each([
  ['ÉCOLE DU-CENTRE', 'École Du-Centre'],
  ["L'ÉLÈVE ABC", "L'Élève Abc"],
  [' ÉLÈVE ÉTÉ ', 'Élève Été'],
  ['Élève été', 'Élève été'],
  ['  ', ''],
])('the name %s', (name, expected) => expect(capitaliseAllCapsName(name)).toBe(expected));
