import { expect, test } from 'vitest';
import { matchesSearchEntry, normaliseSearchText, removeAccents } from './searchText';

test.each([
  ['Élève Noël', 'Eleve Noel'],
  ['ŒUVRE', 'ŒUVRE'],
  ['Ça où, ÀÉÈÊÇÔÎ', 'Ca ou, AEEECOI'],
  ['Ë Ù œ', 'Ë Ù œ'],
])('%s without accents', (text, expected) => expect(removeAccents(text)).toBe(expected));

test.each([
  ['  Registre  d’APPEL ', "registre d'appel"],
  ['Œuvre, Æ, Ñandú', 'oeuvre, ae, ñandu'],
])('%s as it is searched', (text, expected) => expect(normaliseSearchText(text)).toBe(expected));

test.each([
  ['eleve', true],
  ["registre d'appel", true],
  ['app reg', true],
  ['', true],
  ['appel notes', false],
])('the search "%s"', (search, found) =>
  expect(matchesSearchEntry({ title: 'Élèves', keywords: 'Registre d’appel' }, search)).toBe(found),
);
