/*
 * Pins down how days, weeks and months of the register relate to each other and to a school year.
 * Weeks follow the month of their Monday, and the 2026-2027 year then limits which days are
 * counted, shown or reached by stepping. The cases sit at the edges: late August, early October
 * and the end of July.
 */
import { expect, test } from 'vitest';
import { isClassDay } from '../../core/days';
import {
  registerClassDaysOfMonth,
  classDaysOfWeek,
  monthMondays,
  registerYear,
  weekRegisterMonth,
} from './registerYear';

test('a week belongs to the month of its Monday', () => {
  expect(classDaysOfWeek('2026-10-05')).toEqual(['2026-10-05', '2026-10-06', '2026-10-08', '2026-10-09']);
  expect(() => classDaysOfWeek('2026-10-06')).toThrow("2026-10-06 n'est pas un lundi");
  expect(isClassDay('2026-10-07')).toBe(false);
  expect(monthMondays('2026-10')).toEqual(['2026-10-05', '2026-10-12', '2026-10-19', '2026-10-26']);
  expect(monthMondays('2026-11').at(-1)).toBe('2026-11-30');
  expect(monthMondays('2026-09')[0]).toBe('2026-08-31');
  // The printed month follows the calendar instead: 1 and 2 October are listed although their
  // week, from Monday 28 September, belongs to September.
  expect(registerClassDaysOfMonth('2026-10').slice(0, 3)).toEqual(['2026-10-01', '2026-10-02', '2026-10-05']);
});

test.each([
  // day, month of its week, month shown
  ['2026-07-15', '2026-07', '2026-10'],
  ['2026-08-27', '2026-08', '2026-10'],
  ['2026-09-04', '2026-09', '2026-10'],
  ['2026-10-01', '2026-09', '2026-10'],
  ['2026-12-04', '2026-11', '2026-11'],
  ['2027-07-30', '2027-07', '2027-07'],
  ['2027-08-02', '2027-08', '2027-07'],
  ['2027-08-30', '2027-09', '2027-07'],
])('%s', (day, month, shown) => {
  // Monday 24 August is too far from September, Monday 31 is not
  expect(weekRegisterMonth(day)).toBe(month);
  expect(registerYear('2026-2027').clampedMonth(day)).toBe(shown);
  // A day counts exactly when clamping leaves the month of its week unchanged.
  expect(registerYear('2026-2027').counts(day)).toBe(month === shown);
});

// Stepping back from 5 October finds nothing, as earlier weeks are September's; a start outside
// the year first moves to its nearest edge.
test.each([
  ['2026-10-07', -1, '2026-10-06'],
  ['2026-10-07', 1, '2026-10-08'],
  ['2026-10-05', -1, undefined],
  ['2026-07-01', 1, '2026-10-05'],
  ['2027-07-30', 1, undefined],
  ['2029-12-01', -1, '2027-07-30'],
] as const)('beside %s (%i)', (day, direction, found) =>
  expect(registerYear('2026-2027').neighbourClassDay(day, direction)).toBe(found),
);

test('the register of a class covers the year of that class', () => {
  const next = registerYear('2027-2028');
  expect(next).toMatchObject({ firstDay: '2027-09-01', firstMonth: '2027-10', lastDay: '2028-08-31' });
  expect([next.counts('2027-10-05'), next.counts('2027-07-30')]).toEqual([true, false]);
  expect(registerYear('').dayToOpen('2027-10-05')).toBe('2027-07-30'); // kept before classes had a year
});
