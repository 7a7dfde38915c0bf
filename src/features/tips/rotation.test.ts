/*
 * Checks the rotation over sixty days in a row with a seeded draw, then in single steps from
 * stored states with a draw fixed at 0. Each step hands a rotation, the ids and a day to
 * `advanceTipRotation` and looks at what comes back. Reading a stored text is tested last.
 */
import { expect, test } from 'vitest';
import { drawBelow } from '../../core/random';
import { addDays } from '../../core/days';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { advanceTipRotation, currentTip, readTipRotation, type TipRotation } from './rotation';

const random = seededRandom(1);
const draw = (count: number) => drawBelow(random, count);
/**
 * The lowest place each time: a new tip lands directly after the current one, and a shuffle of two
 * swaps them, so the orders expected below can be worked out by hand.
 */
const first = () => 0;

test('every tip comes once in a round, and no tip two days in a row', () => {
  const ids = ['a', 'b', 'c'];
  let rotation: TipRotation | undefined;
  const shown: (string | undefined)[] = [];
  for (let day = 0; day < 60; day++) {
    const today = addDays('2026-10-05', day);
    rotation = advanceTipRotation(rotation, ids, today, draw);
    // A second call on the same day must change nothing, also on the day a new round begins.
    expect(advanceTipRotation(rotation, ids, today, draw)).toEqual(rotation);
    shown.push(currentTip(rotation));
  }
  for (let day = 0; day < 60; day += 3) expect(new Set(shown.slice(day, day + 3)).size).toBe(3);
  // The last day is compared with undefined, which no id equals.
  expect(shown.filter((id, day) => id === shown[day + 1])).toEqual([]);
});

const stored = (ordre: string, index: number): TipRotation => ({
  ordre: ordre.split(''),
  index,
  dateAffichage: '2026-10-05',
});
// Second row: b is current in abcd and c is gone, so a stays before and d after; another day moves
// the place from 1 to 2, which is d.
test.for<[what: string, TipRotation, ids: string, today: string, ordre: string, index: number]>([
  ['a new tip never comes before the current one', stored('abc', 1), 'nabc', '2026-10-05', 'abnc', 1],
  ['a tip that is gone is passed over', stored('abcd', 1), 'abd', '2026-10-06', 'abd', 2],
  ['the current tip is gone: the next takes its place', stored('abcd', 1), 'acd', '2026-10-05', 'acd', 1],
  ['a place beyond the list begins a new round', stored('ab', 7), 'ab', '2026-10-05', 'ba', 0],
  ['a place beyond the list, with a new tip', stored('ab', 7), 'abn', '2026-10-05', 'abn', 2],
  ['no tips', stored('ab', 1), '', '2026-10-06', '', 0],
])('%s', ([, previous, ids, today, ordre, index]) => {
  const next = advanceTipRotation(previous, ids.split(''), today, first);
  expect({ ...next, ordre: next.ordre.join('') }).toEqual({ ordre, index, dateAffichage: today });
});

test('a damaged rotation begins again', () => {
  expect(readTipRotation('{"ordre":["a",1],"index":"2"}')).toEqual({ ordre: ['a'], index: 0, dateAffichage: '' });
  expect(['[]', '{', undefined].map(readTipRotation)).toEqual([undefined, undefined, undefined]);
});
