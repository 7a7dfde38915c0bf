/*
 * Checks which subjects and totals apply to a level and an evaluation, with and without a class's
 * own lists, then the base of averages and the naming of months.
 */
import { expect, test } from 'vitest';
import { averageBase, currentMonthName, evaluationLabel, monthOfEvaluation, subjectTotalsFor } from './evaluations';

const october = 'Composition mensuelle - Octobre';
const november = 'Composition mensuelle - Novembre';
const own = { Lecture: 25, Dictee: 15 };
const cp1 = subjectTotalsFor('CP1', 'Composition 1')!;

// The class's monthly list comes first, and an empty one counts as none. Its composition list then
// serves for months too, except at CE1, which has monthly totals of its own. A monthly list never
// reaches a composition.
test.each([
  ['CM1', 'Composition 2', null, { 'Exploitation de texte': 50, 'Eveil au milieu': 50, Dictee: 20, Mathematiques: 50 }],
  ['CE1', november, null, { 'Exploitation de texte': 30, 'Eveil au milieu': 30, Dictee: 10, Mathematiques: 30 }],
  [
    'CE1',
    november,
    { compositions: own },
    { 'Exploitation de texte': 30, 'Eveil au milieu': 30, Dictee: 10, Mathematiques: 30 },
  ],
  ['CE2', november, { compositions: own }, own],
  ['CE2', november, { compositions: own, mensuelles: {} }, own],
  ['CE2', november, { compositions: own, mensuelles: { Lecture: 5 } }, { Lecture: 5 }],
  ['CE2', 'Composition 1', { mensuelles: own }, subjectTotalsFor('CM2', 'Composition 1')],
  ['PS', 'Composition 1', null, undefined],
])('subjects and totals: %s, %s, %o', (level, evaluation, custom, expected) => {
  const totals = subjectTotalsFor(level, evaluation, custom);
  expect(totals).toEqual(expected);
  // `toEqual` ignores the order of keys, but subjects are shown in that order, so it is compared
  // apart.
  expect(Object.keys(totals ?? {})).toEqual(Object.keys(expected ?? {}));
});

test('October of CP1 keeps its own subjects when the class changes its list', () => {
  const changed = { ...cp1, Lecture: 20, Conjugaison: 5 };
  delete (changed as Record<string, number>)['EDHC'];
  // Graphisme stays because CP1's usual list never had it, so the class cannot have taken it out.
  // Dictee is in the changed list but is a usual subject, not an added one, so October does not
  // gain it.
  expect(Object.entries(subjectTotalsFor('CP1', october, { compositions: changed })!)).toEqual([
    ['Graphisme', 10],
    ['Expression ecrite', 10],
    ['Ecriture', 10],
    ['Orthographe', 10],
    ['Lecture', 20],
    ['AEC', 10],
    ['Conjugaison', 5],
  ]);
});

test('averages are out of 10 at CP, out of 20 elsewhere, or as the class chose', () => {
  expect(averageBase('CP2')).toBe(10);
  expect(averageBase('CP1', { base_moyenne: 20 })).toBe(20);
  // Only 10 and 20 are accepted; 15 falls back to the level's base.
  expect(averageBase('CE2', { base_moyenne: 15 })).toBe(20);
  expect(() => averageBase(' gs ')).toThrow('Pas de moyenne numérique au préscolaire.');
});

test('months and their labels', () => {
  // January is month 1, index 1 + 2 = 3. July gives 9 and September 11, both past the nine school
  // months, hence October.
  const days = ['2026-10-01', '2026-12-31', '2027-01-01', '2027-06-30', '2027-07-01', '2026-09-30'];
  expect(days.map(currentMonthName)).toEqual(['Octobre', 'Décembre', 'Janvier', 'Juin', 'Octobre', 'Octobre']);
  expect(evaluationLabel(october)).toBe('Composition mensuelle — Octobre');
  expect(monthOfEvaluation('Composition mensuelle - Juillet')).toBeUndefined();
});
