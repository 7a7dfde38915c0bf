/*
 * Checks the functions that move the cursor over the grid of pupils and subjects: where entry
 * begins, which cell comes next, what the hint announces and which total applies. Grids are drawn
 * as text, so 'xx.' is a pupil who lacks the third mark.
 */
import { expect, test } from 'vitest';
import { firstCursor, nextCell, nextHint, totalAt, withMark, type Cursor, type EntryMode, type Grid } from './grid';

/** One line for each pupil, one place for each subject: `x` is a mark. */
function grid(...lines: string[]): Grid {
  const subjects = ['Exploitation de texte', 'Dictee', 'Mathematiques'].map((name) => ({ name, total: 20 }));
  const pupils = lines.map((_, index) => ({ id: `P${index}`, name: `NOM Élève ${index}`, sex: 'F' as const }));
  // An `x` becomes the mark 0, so these tests also fail if zero is taken for a missing mark.
  const marks = lines.map((line, index) => [
    `P${index}`,
    Object.fromEntries(subjects.flatMap(({ name }, place) => (line[place] === 'x' ? [[name, 0]] : []))),
  ]);
  return { subjects, pupils, marks: Object.fromEntries(marks), formerTotals: {} };
}
/**
 * Both positions count from 0.
 */
const at = (pupil: number, subject: number): Cursor => ({ pupil, subject });

// In the first case the first subject is complete and the second lacks its third pupil, hence
// `at(2, 1)`. A pupil asked for comes before the first gap of the class, and starts at the first
// subject if nothing is missing. An unknown one is ignored.
test.each<[string, Grid, EntryMode, string | undefined, Cursor]>([
  ['the first subject that lacks a mark', grid('xx.', 'xx.', 'x..'), 'matiere', undefined, at(2, 1)],
  ['the first pupil who lacks a mark', grid('xxx', 'x.x', '...'), 'eleve', undefined, at(1, 1)],
  ['everything entered', grid('xxx', 'xxx'), 'matiere', undefined, at(0, 0)],
  ['everything entered', grid('xxx', 'xxx'), 'eleve', undefined, at(0, 0)],
  ['a pupil asked for', grid('...', 'xx.'), 'matiere', 'P1', at(1, 2)],
  ['a pupil asked for who has all marks', grid('...', 'xxx'), 'eleve', 'P1', at(1, 0)],
  ['a pupil who is not in the class', grid('x..', '...'), 'matiere', 'P9', at(1, 0)],
])('entry begins at: %s (%#)', (_, given, mode, pupil, cursor) =>
  expect(firstCursor(given, mode, pupil)).toEqual(cursor),
);

/**
 * One mark is missing in 'xx.' and three in '...'.
 */
const last = "Notes enregistrées : c'était la dernière case. Il manque 4 notes.";
test.each<[EntryMode, Cursor, Cursor, string, string | undefined]>([
  ['matiere', at(0, 0), at(1, 0), '', undefined],
  [
    'matiere',
    at(1, 0),
    at(1, 1), // the first pupil has a mark there
    ' · ensuite : Dictée',
    'Exploitation de texte : fin de la liste. Matière suivante : Dictée.',
  ],
  ['matiere', at(1, 2), at(1, 2), ' · dernière case', last],
  ['eleve', at(0, 0), at(0, 1), ' · ensuite : Dictée', undefined],
  ['eleve', at(0, 2), at(1, 0), ' · ensuite : NOM Élève 1', undefined],
  ['eleve', at(1, 2), at(1, 2), ' · dernière case', last],
])('by %s, after %o comes %o', (mode, from, to, hint, notice) => {
  const given = grid('xx.', '...');
  // On the last cell the cursor stays where it is, and `isEnd` tells that from a move.
  expect(nextCell(given, mode, from)).toEqual({
    cursor: to,
    ...(notice && { notice }),
    ...(notice === last && { isEnd: true }),
  });
  expect(nextHint(given, mode, from)).toBe(hint);
});

test('a mark keeps the total on which it was given, until it is erased', () => {
  // The first pupil was marked out of 10; the subject now counts 20.
  const given = { ...grid('x..', 'x..'), formerTotals: { P0: { 'Exploitation de texte': 10 } } };
  const totals = (now: Grid) => [0, 1].map((pupil) => totalAt(now, at(pupil, 0)));
  expect(totals(given)).toEqual([10, 20]);
  expect(totals(withMark(given, 'P0', 'Exploitation de texte', 8, 10))).toEqual([10, 20]);
  // Without a value `withMark` erases, and the former total goes with the mark.
  expect(totals(withMark(given, 'P0', 'Exploitation de texte'))).toEqual([20, 20]);
});

test('nobody lacks a mark in a subject that was no part of the evaluation, until somebody has one', () => {
  const marked = grid('xx.', 'xx.');
  // The third subject is set apart and has no marks, so its two empty cells are not counted: entry
  // starts at the first cell, and the notice names no missing marks.
  const subjects = marked.subjects.map((subject, index) => ({ ...subject, isApart: index === 2 }));
  const given = { ...marked, subjects };
  expect(firstCursor(given, 'matiere')).toEqual(at(0, 0));
  expect(nextCell(given, 'eleve', at(1, 2)).notice).toBe("Notes enregistrées : c'était la dernière case.");
  // One mark there makes the subject count, and the second pupil now lacks one.
  expect(firstCursor(withMark(given, 'P0', 'Mathematiques', 9, 20), 'matiere')).toEqual(at(1, 2));
});
