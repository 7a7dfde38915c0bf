import { expect, test } from 'vitest';
import { dayAtAGlance } from './slots';

const slots = ['08', '09', '10', '11', '14', '15', '16', '17'].map((hour) => ({
  debut: `${hour}H00`,
  fin: `${hour}H50`,
  activite: hour,
  duree_min: 50,
}));
const seen = (minute: number) => {
  const { rows, hidden, over } = dayAtAGlance(slots, minute);
  return over ? 'over' : [rows.map(({ slot, state }) => `${slot.activite} ${state}`).join(', '), hidden];
};

test('the day shows the activity just ended, the one under way and what follows', () => {
  expect(seen(7 * 60)).toEqual(['08 later, 09 later, 10 later, 11 later', 4]);
  expect(seen(11 * 60)).toEqual(['10 past, 11 now, 14 later, 15 later', 4]);
  expect(seen(11 * 60 + 50)).toEqual(['11 past, 14 later, 15 later, 16 later', 4]);
  expect(seen(17 * 60 + 10)).toEqual(['16 past, 17 now', 6]);
  expect(seen(18 * 60)).toBe('over');
  expect(dayAtAGlance([], 600)).toEqual({ rows: [], hidden: 0, over: false });
});
