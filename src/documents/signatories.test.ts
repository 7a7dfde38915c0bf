/*
 * Checks the titles and names printed for those who sign, from raw profile entries with stray
 * blanks, odd case or no civility.
 */
import { expect, test } from 'vitest';
import { chosenSignatories, signatoryTitle, type SigningPeople } from './signatories';

const people: SigningPeople = {
  fullName: ' KOFFI\tAya\r\nMarie ',
  civility: '',
  directorName: 'N’GUESSAN '.repeat(10),
  directorCivility: '',
  adviserName: '',
  adviserCivility: '',
  inspectorName: 'YAO Koffi',
  inspectorCivility: '',
};

// An empty or unknown civility such as "Dr" gives the masculine title, unless a fallback is
// passed, which then wins.
test.each([
  ['', ['Le maître', 'Le directeur', 'Le conseiller pédagogique', "L'inspecteur"], 'Le/La Directeur(trice)'],
  ['Dr', ['Le maître', 'Le directeur', 'Le conseiller pédagogique', "L'inspecteur"], 'Le/La Directeur(trice)'],
  [' Monsieur', ['Le maître', 'Le directeur', 'Le conseiller pédagogique', "L'inspecteur"], 'Le directeur'],
  ['mme.', ['La maîtresse', 'La directrice', 'La conseillère pédagogique', "L'inspectrice"], 'La directrice'],
  [' Mademoiselle ', ['La maîtresse', 'La directrice', 'La conseillère pédagogique', "L'inspectrice"], 'La directrice'],
])('the civility "%s" gives the titles %j', (civility, titles, withFallback) => {
  const addressed = {
    ...people,
    civility,
    directorCivility: civility,
    adviserCivility: civility,
    inspectorCivility: civility,
  };
  // The set is filled in reverse on purpose: the result follows the order of `signatoryRoles`, not
  // that of choosing.
  const all = chosenSignatories(new Set(['inspecteur', 'conseiller', 'directeur', 'maitre']), addressed);
  expect(all.map(({ title }) => title)).toEqual(titles);
  expect(signatoryTitle('directeur', addressed, 'Le/La Directeur(trice)')).toBe(withFallback);
});

test('names are printed on one short line', () => {
  // Tabs and line breaks become single spaces. The long name has 10 × 10 characters; the cut at 80
  // leaves eight repeats, and the blank at the end is trimmed.
  expect(chosenSignatories(new Set(['directeur', 'maitre']), people)).toEqual([
    { role: 'maitre', title: 'Le maître', name: 'KOFFI Aya Marie' },
    { role: 'directeur', title: 'Le directeur', name: 'N’GUESSAN '.repeat(8).trim() },
  ]);
});
