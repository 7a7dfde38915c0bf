/*
 * Fixes the exact French wording of averages, marks, ranks and the words sent to parents, and the
 * order of a list sorted by rank. The tables pair an input with its printed text, and include
 * values that plain number formatting would get wrong.
 */
import { expect, test } from 'vitest';
import { afterExport } from './exports/wantedResults';
import {
  formatDecimalComma,
  formatMarkShort,
  rankOrYearEnd,
  rankText,
  shortRankText,
  sortedByRank,
} from './resultTexts';

test.each([
  [12, '12,00'],
  [12.345, '12,35'],
  [1.005, '1,01'], // as it is written, not as it is stored
  [9.995, '10,00'],
  [10.124999999999998, '10,13'],
  [0.125, '0,13'],
  [-0.004, '0,00'],
  [-1.5, '-1,50'],
  [1e-7, '0,00'],
  [1e21, '1000000000000000000000,00'],
  ['12', '-'],
  [null, '-'],
])('the average %s is printed as %s', (value, text) => expect(formatDecimalComma(value)).toBe(text));

// Zero is a mark and must not turn into the dash of an absent one.
test.each([
  [15, '15'],
  [12.5, '12,5'],
  [12.75, '12,8'],
  [0, '0'],
  [undefined, '-'],
])('the mark %s is printed as %s', (value, text) => expect(formatMarkShort(value)).toBe(text));

// The last two cases differ by the average alone: with one, a missing rank is final; without one,
// it may still come.
test('ranks are worded by the sex of the pupil', () => {
  const first = { rang: 1, effectif_classe: 30 };
  expect([
    rankText(first, 'F'),
    rankText(first, 'M'),
    rankText({ ...first, rang: 2 }, 'F'),
    rankText(null, 'F'),
    shortRankText(first, 'F'),
    shortRankText(null, 'F'),
    rankOrYearEnd(null, null, 'M'),
    rankOrYearEnd(null, 12, 'M'),
  ]).toEqual(['1re / 30', '1er / 30', '2e / 30', 'Non classé', '1re/30', '-', "En fin d'année", 'Non classé']);
});

test.each([
  ['Composition 1', 'à la Composition 1 (CM2 A'],
  ['Examen blanc 2', "à l'Examen blanc 2 (CM2 A"],
  ['Composition mensuelle - Octobre', 'à la Composition mensuelle — Octobre (CM2 A'],
])('what is said to the parents of %s', (evaluation, words) => {
  const schoolClass = { schoolId: '', classId: '', name: 'CM2 A', schoolYear: '2026-2027', schoolName: '' };
  expect(afterExport({ kind: 'resultatEleve', evaluation, pupilId: '' }, schoolClass).shareText).toContain(words);
});

// A and C both count as Infinity, whose difference is NaN; the fallback to 0 leaves them in their
// order.
test('pupils without a rank come last, ties keep their order', () => {
  const sorted = sortedByRank([['A'], ['B', 2], ['C'], ['D', 1], ['E', 1]] as [string, number?][], ([, rank]) => rank);
  expect(sorted.map(([name]) => name).join('')).toBe('DEBAC');
});
