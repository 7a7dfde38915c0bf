/*
 * Checks how long a recreation lasts between its neighbours, how it keeps that time when a
 * neighbour is deleted, and which colour family an activity gets from its name.
 */
import { expect, test } from 'vitest';
import { activityColourFamily } from './activityLook';
import { recreationSpan, withRecreationTimes } from './recreation';

const line = (debut: string, fin: string) => ({ debut, fin, activite: 'Lecture', duree_min: 0 });
const pause = { section: 'Récréation' };

test('a recreation lasts from the activity before it to the one after it', () => {
  const day = [
    line('8h00', '10 h 00'),
    { section: 'MIDI' },
    pause,
    line('10H15', '11H00'),
    pause,
    line('10H30', '12H00'),
  ];
  expect(recreationSpan(day, 2)).toEqual({ start: '10 h 00', minutes: 15, end: '10H15' });
  // `MIDI` is a heading but no recreation, and the last pause would have to run from 11H00 back to
  // 10H30.
  expect([1, 4].map((index) => recreationSpan(day, index))).toEqual([undefined, undefined]);
  expect([recreationSpan([pause, line('8H00', '9H00')], 0), recreationSpan([line('8H00', '9H00'), pause], 1)]).toEqual([
    undefined,
    undefined,
  ]);
});

test('a recreation keeps its time when the line before it is taken out, until another one needs it', () => {
  const day = withRecreationTimes([line('8H00', '9H00'), line('9H00', '10H00'), pause, line('10H15', '11H00')]);
  const rest = day.toSpliced(1, 1);
  // Without the time written into it, the pause would now stretch from 9H00 to 10H15, 75 minutes.
  // Once the line before ends at 10H05, its own start at 10H00 no longer fits, and the neighbours
  // decide again.
  expect(recreationSpan(rest, 1)).toEqual({ start: '10H00', minutes: 15, end: '10H15' });
  expect(recreationSpan(rest.with(0, line('8H00', '10H05')), 1)?.minutes).toBe(10);
});

test.each([
  ['Salut et mathématiques', 'vert'],
  ['Chant et comptine', 'peche'],
  ['Lecture d’art', 'miel'],
  ['Œuvre libre.', 'vert'],
  ['Œuvres libres', 'bleu'],
])('%s is %s', (activity, tint) => expect(activityColourFamily(activity)).toBe(tint));
