/*
 * Checks on which totals a CM1 class of 60 pupils is marked once its own list differs from what it
 * has already marked. Rows vary the evaluation, the evaluations that have marks and the number of
 * marks on each total. A total is settled by more than 30 marks, or by marks in a later evaluation
 * of the same kind.
 */
import { expect, test } from 'vitest';
import { evaluationTotals } from './evaluationTotals';

const [first, second, october, november] = [
  'Composition 1',
  'Composition 2',
  'Composition mensuelle - Octobre',
  'Composition mensuelle - Novembre',
] as const;
/** Since January: dictation on 30, and EDHC. */
const custom = { compositions: { 'Exploitation de texte': 50, Dictee: 30, EDHC: 20 } };
const reading = { discipline: 'Exploitation de texte', bareme: 50, count: 60 };
const dictation = (bareme: number, count: number) => ({ discipline: 'Dictee', bareme, count });
/**
 * Anglais and Dessin are not in `custom`, so they come in through their marks alone: 45 is over
 * half of 60 and keeps Anglais, 2 is not and Dessin drops out.
 */
const takenOut = [
  reading,
  dictation(20, 58),
  { discipline: 'Anglais', bareme: 20, count: 45 },
  { discipline: 'Dessin', bareme: 20, count: 2 },
];

// With 58 dictations on 20 the total stays 20, though the class now has 30; with 8 it becomes 30,
// unless a later evaluation has marks. EDHC is missing from an expected result where the
// evaluation is over, has marks in other subjects and none in EDHC.
test.each([
  ['nothing is marked yet', first, [], [], { Dictee: 30, EDHC: 20 }],
  ['the class was marked on the former total', first, [first], [reading, dictation(20, 58)], { Dictee: 20, EDHC: 20 }],
  ['the total was found wrong after a few papers', first, [first], [dictation(20, 8)], { Dictee: 30, EDHC: 20 }],
  [
    'most were marked on the new one since',
    first,
    [first],
    [dictation(20, 8), dictation(30, 40)],
    { Dictee: 30, EDHC: 20 },
  ],
  ['few have marks, and a later one has some too', first, [first, second], [reading, dictation(20, 8)], { Dictee: 20 }],
  [
    'a subject was taken out since, and another with a few marks',
    first,
    [first],
    takenOut,
    { Dictee: 20, EDHC: 20, Anglais: 20 },
  ],
  ['a later one has marks after that', first, [first, second], takenOut, { Dictee: 20, Anglais: 20 }],
  ['a later one has marks, this one none', first, [second], [], { Dictee: 30, EDHC: 20 }],
  ['a month is not over with a composition', october, [october, second], [dictation(20, 8)], { Dictee: 30, EDHC: 20 }],
  ['a later month has marks', october, [october, november], [dictation(20, 60)], { Dictee: 20 }],
])('out of what, where %s', (_, evaluation, entered, marks, expected) => {
  const { totals, apart } = evaluationTotals(
    { level: 'CM1', custom, pupils: 60, entered: new Set<string>(entered) },
    evaluation,
    marks,
  )!;
  const { 'Exploitation de texte': _text, ...others } = totals;
  expect(others).toEqual(expected);
  // A subject without marks may move to `apart` but must not get lost: EDHC is in one of the two
  // with its 20.
  expect({ ...totals, ...apart }).toMatchObject({ 'Exploitation de texte': 50, EDHC: 20 });
});
