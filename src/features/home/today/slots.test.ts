/*
 * Checks the two readings of a day on lessons built by hand: the short list around the present
 * minute, and the band measured in hundredths. `slotOf` makes a lesson from its times, and `seen`
 * turns the list into text that can be compared.
 */
import { expect, test } from 'vitest';
import { dayAtAGlance, dayTimeline } from './slots';

const slotOf = (start: string, end: string, name = 'Lecture') => ({
  ...{ date: '2026-10-05', name, start, end, minutes: 50 },
  ...{ subjects: [], sheet: 'lecon' as const, isPause: false },
});
const slots = ['08', '09', '10', '11', '14', '15', '16', '17'].map((hour) => slotOf(`${hour}H00`, `${hour}H50`, hour));
const seen = (minute: number) => {
  const { rows, hidden, next } = dayAtAGlance(slots, minute);
  return !next ? 'over' : [rows.map(({ slot, state }) => `${slot.name} ${state}`).join(', '), hidden];
};

test('the day shows the activity just ended, the one under way and what follows', () => {
  // Before the day starts `next` is 0, so nothing stands ahead of it and four of the eight are
  // left out.
  expect(seen(7 * 60)).toEqual(['08 later, 09 later, 10 later, 11 later', 4]);
  expect(seen(11 * 60)).toEqual(['10 past, 11 now, 14 later, 15 later', 4]);
  // An end must be later than the minute: at 11:50 the lesson that ends at 11:50 is past.
  expect(seen(11 * 60 + 50)).toEqual(['11 past, 14 later, 15 later, 16 later', 4]);
  expect(seen(17 * 60 + 10)).toEqual(['16 past, 17 now', 6]);
  expect(seen(18 * 60)).toBe('over');
});

test('the day as a band leaves out what has no times', () => {
  const day = [slotOf('8:00', '10h00'), slotOf('midi', '13h00'), slotOf('10H00', '12H00')];
  expect(dayTimeline(day, 11 * 60)).toEqual({
    parts: [
      { from: 0, width: 50, state: 'past' },
      { from: 50, width: 50, state: 'now' },
    ],
    progress: 75,
    start: '08:00',
    end: '12:00',
  });
  // Two hours before the start would give -50, which is held at 0.
  expect(dayTimeline(day, 6 * 60)?.progress).toBe(0);
  expect(dayTimeline([slotOf('12h00', '8h00')], 600)).toBeUndefined();
});
