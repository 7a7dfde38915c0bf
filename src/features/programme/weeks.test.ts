/*
 * Checks the pure functions of `weeks` against one small programme, grouped once and shared by the
 * tests below, none of which changes it. Its entries are out of order, write one discipline in two
 * ways and claim as missing a week that has lessons, so that sorting, merging and filtering each
 * have something to do.
 */
import { expect, test } from 'vitest';
import {
  disciplineDisplayLabel,
  disciplineFilterOptions,
  filteredWeeks,
  missingWeeksNotice,
  sessionCountLabel,
  groupEntriesByWeek,
  type ProgrammeSearch,
} from './weeks';

const entry = (semaine: string, discipline: string, contenu: string) => ({ semaine, discipline, contenu, ns: '2' });
const programme = {
  missingWeeks: ['Semaine 02', 'Semaine 03'],
  entries: [
    entry('Semaine 10', 'FRANÇAIS', '- Le déterminant'),
    entry('Semaine 03', 'FRANÇAIS', '- La phrase'),
    entry('Semaine 03', 'Mathématiques', '- Les 123 premiers nombres\n- L’addition'),
    entry('Révision', ' Français', '- Semaine 123'),
  ],
};
/**
 * `Révision` has no digits, so its number is 0 and it comes first. Week 3 is listed as missing but
 * has entries, so only week 2 is added as an empty group.
 */
const weeks = groupEntriesByWeek(programme);

test('weeks come in their order, and one that has lessons is not missing', () => {
  expect(weeks.map(({ label, missing }) => (missing ? `(${label})` : label))).toEqual([
    'Révision',
    '(Semaine 02)',
    'Semaine 03',
    'Semaine 10',
  ]);
});

// A text that reads as a week of one or two digits selects by number alone: `2` finds nothing,
// because week 2 is empty, although lessons contain `123`. `semaine 123` has three digits, so it
// is searched as words.
test.each<[ProgrammeSearch, Record<string, number>]>([
  ...['S03', 'sem 3', 'semaine3', ' 3 '].map((text): [ProgrammeSearch, Record<string, number>] => [
    { text },
    { 'Semaine 03': 2 },
  ]),
  [{ text: 'semaine 123' }, { Révision: 1 }],
  [{ text: 'francais' }, { Révision: 1, 'Semaine 03': 1, 'Semaine 10': 1 }],
  [{ text: 'DETERMINANT' }, { 'Semaine 10': 1 }],
  [{ text: '', discipline: 'Mathématiques' }, { 'Semaine 03': 1 }],
  [{ text: '10', discipline: 'Mathématiques' }, {}],
  [{ text: '2' }, {}],
])('%j finds %j', (search, found) => {
  // Labels become keys, so the order of the weeks is not compared here.
  const counts = filteredWeeks(weeks, search).map(({ label, entries }) => [label, entries.length]);
  expect(Object.fromEntries(counts)).toEqual(found);
});

test('disciplines, sessions and missing weeks as they are told', () => {
  expect(disciplineFilterOptions(programme)).toEqual(['FRANÇAIS', 'Mathématiques']);
  expect(['FRANÇAIS', 'EDHC', 'Exploitation de texte 1'].map(disciplineDisplayLabel)).toEqual([
    'Français',
    'EDHC',
    'Exploitation de texte 1',
  ]);
  expect(['0', '3', ' à fixer ', '', null].map(sessionCountLabel)).toEqual([
    '0 séance',
    '3 séances',
    'à fixer',
    undefined,
    undefined,
  ]);
  expect(missingWeeksNotice(['Semaine 3', 'S07', 'Semaine 12'])).toMatch(/^Semaines 03, 07 et 12 : contenu/);
  expect(missingWeeksNotice(['Semaine 33'])).toMatch(/^Semaine 33 : /);
});
