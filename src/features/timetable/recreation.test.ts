import { expect, test } from 'vitest';
import { activityColourFamily } from './activityLook';
import { recreationSpan } from './recreation';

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
  expect([1, 4].map((index) => recreationSpan(day, index))).toEqual([undefined, undefined]);
  expect([recreationSpan([pause, line('8H00', '9H00')], 0), recreationSpan([line('8H00', '9H00'), pause], 1)]).toEqual([
    undefined,
    undefined,
  ]);
});

test.each([
  ['Salut et mathématiques', 'vert'],
  ['Chant et comptine', 'peche'],
  ['Lecture d’art', 'miel'],
  ['Œuvre libre.', 'vert'],
  ['Œuvres libres', 'bleu'],
])('%s is %s', (activity, tint) => expect(activityColourFamily(activity)).toBe(tint));
