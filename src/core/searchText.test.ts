/*
 * Checks the search step by step: accents, then the normalised text, then whole entries.
 */
import { expect, test } from 'vitest';
import { normaliseSearchText, removeAccents, searchIn } from './searchText';

// Œ is a letter of its own, not one with an accent, so it stays here and is only spelt out by the
// normalising below.
test.each([
  ['Élève Noël', 'Eleve Noel'],
  ['ŒUVRE', 'ŒUVRE'],
  ['Ça où, ÀÉÈÊÇÔÎËÙ', 'Ca ou, AEEECOIEU'],
])('%s without accents', (text, expected) => expect(removeAccents(text)).toBe(expected));

test.each([
  ['  Registre  d’APPEL ', "registre d'appel"],
  ['Œuvre, Æ, Ñandú', 'oeuvre, ae, nandu'],
])('%s as it is searched', (text, expected) => expect(normaliseSearchText(text)).toBe(expected));

/**
 * The searches below name their expected entries by index in this list.
 */
const entries = [
  { title: 'Élèves', subtitle: 'Registre d’appel' },
  { title: 'Mes fiches', keywords: 'préparées historique' },
  { title: 'Œuvre d’art', subtitle: 'Semaine 03 · ARTS PLASTIQUES' },
  { title: "N'GUESSAN Aya", subtitle: 'CM2 A', keywords: '12345678K' },
];
// N'GUESSAN is kept both as "n guessan" and as "nguessan", so either spelling finds it. "semaine
// 04" finds nothing, as each word must occur.
test.each([
  ['eleve', [0]],
  ['ÉLÈVES', [0]],
  ["registre d'appel", [0]],
  ['d’art oeuvre', [2]],
  ['app reg', [0]],
  ['  mes   fiches ', [1]],
  ['prepare', [1]],
  ['œuvre', [2]],
  ['n’guessan cm2', [3]],
  ['345678k', [3]],
  ['nguessan', [3]],
  ['n guessan aya', [3]],
  ['semaine 04', []],
  ['', [0, 1, 2, 3]],
])('the search "%s"', (search, found) =>
  expect(searchIn(entries)(search)).toEqual(found.map((index) => entries[index])),
);
