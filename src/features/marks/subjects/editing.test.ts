/*
 * Checks the rules for editing subjects and totals as plain functions, without a screen: reading
 * what was typed, building the change set that is kept, opening it again and merging it with
 * changes made elsewhere. States come from `startEditing`, which begins with the lists of a level,
 * and go through a few edits before they are compared.
 */
import { expect, test } from 'vitest';
import { subjectTotalsFor } from '../../../core/evaluations';
import {
  backToLevel,
  changedIn,
  changeSetOf,
  checkNewSubject,
  editedList,
  follow,
  moveUp,
  readTotal,
  startEditing,
  withList,
  type Editing,
  type SubjectTotal,
} from './editing';

// A total lies above 0 and goes up to 200 inclusive; two decimals pass, three do not. `1e2` is
// refused although JavaScript would read it as 100.
test.each([
  ['0', undefined],
  ['-5', undefined],
  ['200,5', undefined],
  ['12.125', undefined],
  ['1e2', undefined],
  ['', undefined],
  ['200', 200],
  ['12,75', 12.75],
  ['0,07', 0.07],
])('a total typed as %o', (text, total) => expect(readTotal(text)).toBe(total));

// Case, accents and extra spaces do not make another subject: `eveil  au   milieu` meets the
// `Eveil au milieu` that CM1 already has.
test.each([
  ['  Chant   choral ', '15', { added: { subject: 'Chant choral', total: 15 } }],
  ['éducation  musicale', '10', { added: { subject: 'Education musicale', total: 10 } }], // under which it was marked
  ['anglais', '10', { added: { subject: 'Anglais', total: 10 } }],
  ['eveil  au   milieu', '20', { error: 'Cette matière est déjà là' }],
  ['Dictée', '20', { error: 'Cette matière est déjà là' }],
  ['poésie/chant', '20', { added: { subject: 'Poesie/Chant', total: 20 } }],
  ['   ', '20', { error: 'Choisissez ou tapez une matière' }],
  ['x'.repeat(41), '20', { error: 'Nom trop long' }],
  ['Chant', '0', { error: 'Total : un nombre entre 1 et 200' }],
])('a new subject %o', (name, total, expected) => {
  expect(checkNewSubject(startEditing('CM1').compositions, name, total, ['Education musicale'])).toEqual(expected);
});

test('only what differs from the level is kept, the order included', () => {
  const cm1 = startEditing('CM1');
  // A null base stands for the usual one of the level, which is 10 in CP2 but not in CM1.
  expect(changeSetOf(cm1)).toEqual({ base_moyenne: null });
  expect(changeSetOf({ ...cm1, base: 10 })).toEqual({ base_moyenne: 10 });
  expect(changeSetOf({ ...startEditing('CP2'), base: 10 })).toEqual({ base_moyenne: null });

  // Lifts Mathematiques from index 3 to 2, past Dictee. The keys are compared as an array because
  // `toEqual` on the objects would ignore their order.
  const reordered = changeSetOf(moveUp(cm1, 3));
  expect(Object.keys(reordered.compositions!)).toEqual([
    'Exploitation de texte',
    'Eveil au milieu',
    'Mathematiques',
    'Dictee',
  ]);
  expect(reordered.mensuelles).toBeUndefined();

  // the monthly list goes its own way, back to what the level has: it must be kept, or it would follow again
  const shorter = withList(cm1, cm1.compositions.slice(1));
  const apart = { ...follow(shorter, false), kind: 'mensuelles' as const };
  // `withList` writes to the list of the current kind, here the monthly one, so the compositions
  // stay one subject short.
  const usual = withList(apart, startEditing('CM1').monthly);
  expect(changeSetOf(usual).mensuelles).toEqual(subjectTotalsFor('CM1', 'Composition 1'));
  expect(changeSetOf(backToLevel(usual))).toEqual({ base_moyenne: null });
});

test('what was kept opens again as it was', () => {
  const cp1 = startEditing('CP1');
  const edited = follow(withList(cp1, [{ subject: 'Lecture', total: 20 }]), true);
  const opened = startEditing('CP1', changeSetOf(edited));
  expect(edited).toMatchObject(opened);
  // The single subject was given to the compositions; the monthly view shows it because following
  // was kept too.
  expect(editedList({ ...opened, kind: 'mensuelles' })).toEqual([{ subject: 'Lecture', total: 20 }]);
  expect(startEditing('CE1').followCompositions).toBe(false);
});

test('« Mêmes matières que les compositions », touched and touched back, leaves the monthly list as it was', () => {
  const own = { Dictee: 10, Mathematiques: 50 };
  const opened = startEditing('CM1', { mensuelles: own });
  const back = follow(follow(opened, true), false);
  // The text comparison takes in the order of the fields, on which `SubjectTotalsScreen` relies to
  // tell whether something changed.
  expect([changeSetOf(back).mensuelles, JSON.stringify(back)]).toEqual([own, JSON.stringify(opened)]);
});

test('what another phone changed meanwhile stays beside what was changed here', () => {
  const before = startEditing('CM1');
  const [text, life, dictation, sums] = before.compositions as [SubjectTotal, SubjectTotal, SubjectTotal, SubjectTotal];
  const edhc = { subject: 'EDHC', total: 20 };
  // The other phone dropped the second subject, put the dictation on 40 and added EDHC at the end.
  const there = withList(before, [text, { ...dictation, total: 40 }, sums, edhc]);
  // A pair holds what was changed here and what must come out. In the second, the subject moved
  // here but dropped there stays out, while the 40 from there and the 60 from here both hold. In
  // the third, dropping the dictation here wins over its new total there.
  const changes: [Partial<Editing>, Partial<Editing>][] = [
    [{ base: 10 }, { base: 10, compositions: there.compositions }],
    [
      { compositions: [life, text, dictation, { ...sums, total: 60 }] },
      { base: 20, compositions: [text, { ...dictation, total: 40 }, { ...sums, total: 60 }, edhc] },
    ],
    [{ compositions: [text, life, sums] }, { compositions: [text, sums, edhc] }],
  ];
  for (const [here, expected] of changes)
    expect(changedIn(there, { ...before, ...here }, before)).toMatchObject(expected);
});
