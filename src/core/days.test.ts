/*
 * Checks day arithmetic and the French and short spellings of days, all on plain `YYYY-MM-DD`
 * texts, so no result hangs on the zone of the machine.
 */
import { expect, test } from 'vitest';
import { addDays, daysBetween, formatShortDate, frenchWeekdayDate, twoDigits, weekday, weekdayShortDate } from './days';

// Padding only fills up to two characters: `123` isn't cut, and `-5` has two already.
test.each([
  [0, '00'],
  [5, '05'],
  [12, '12'],
  [123, '123'],
  [-5, '-5'],
])('%i on two digits', (value, expected) => expect(twoDigits(value)).toBe(expected));

test.each([
  ['2026-03-05', '05/03/26'],
  ['2005-12-31T23:59:00', '31/12/05'],
  ['1999-01-01', '01/01/99'],
])('%s in short', (day, expected) => expect(formatShortDate(day)).toBe(expected));

// The rows cross a Sunday, a leap day, a year's end and 1970, where day numbers turn from -1 to 0.
test.each([
  ['2026-10-24', 1, '2026-10-25', 7],
  ['2026-10-25', 1, '2026-10-26', 1],
  ['2028-02-28', 2, '2028-03-01', 3],
  ['2027-01-01', -1, '2026-12-31', 4],
  ['1969-12-31', 1, '1970-01-01', 4],
])('%s and %i days', (from, days, to, day) => {
  expect(addDays(from, days)).toBe(to);
  expect(daysBetween(from, to)).toBe(days);
  expect(weekday(to)).toBe(day);
});

test('days with their weekday', () => {
  expect(frenchWeekdayDate('2026-11-05')).toBe('Jeudi 5 novembre');
  expect(weekdayShortDate('2026-11-05')).toBe('Jeudi 05/11/26');
});
