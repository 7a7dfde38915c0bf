/*
 * Checks how school years are read and which one a day, a new class or a date field belongs to.
 * Days are passed in as text, so the results do not depend on the real date.
 */
import { expect, test } from 'vitest';
import {
  currentSchoolYearLabel,
  preparedSchoolYear,
  readSchoolYear,
  schoolYearsFrom,
  pastDays,
  plannedDays,
} from './schoolYears';

test.each([
  ['2025 / 2026', '2025-2026'],
  [' 2025 — 2026 ', '2025-2026'],
  ['2025-2027', undefined],
  ['25-26', undefined],
  [undefined, undefined],
])('the school year %j is %s', (label, year) => {
  expect(readSchoolYear(label)).toBe(year);
});

// On 2 August 2027 the day still belongs to 2026-2027, but a later year in the profile wins.
// 2024-2026 cannot be read, so the day decides.
test.each([
  ['', '2026-10-05', '2026-2027'],
  ['', '2027-08-31', '2026-2027'],
  ['2026/2027', '2027-08-31', '2026-2027'],
  ['2026-2027', '2027-09-01', '2027-2028'],
  ['2027-2028', '2027-08-02', '2027-2028'],
  ['2024-2026', '2027-09-01', '2027-2028'],
])('with "%s" in the profile, %s belongs to %s', (profileYear, today, year) => {
  expect(currentSchoolYearLabel(profileYear, today)).toBe(year);
});

// Here the year turns on 1 August, a month before the one that days belong to.
test.each([
  ['2026-07-31', 0, '2025-2026'],
  ['2026-08-01', 0, '2026-2027'],
  ['2027-03-15', -1, '2025-2026'],
  ['2027-03-15', 1, '2027-2028'],
])('a class made on %s for %i years later is of %s', (today, offset, year) => {
  expect(preparedSchoolYear(today, offset)).toBe(year);
});

// 20 August 2026 still lies in 2025-2026, yet the choice starts at the first school year. A chosen
// year outside the list is added to it, so two become three.
test.each([
  ['2026-08-20', '', ['2026-2027', '2027-2028']],
  ['2027-10-05', '2027-2028', ['2027-2028', '2028-2029']],
  ['2027-10-05', '2026-2027', ['2026-2027', '2027-2028', '2028-2029']],
])('on %s, with "%s" chosen, one chooses among %j', (today, chosen, years) => {
  expect(schoolYearsFrom(today, 2, chosen)).toEqual(years);
});

// On 25 August the next year is already being prepared, hence the end in 2028. A chosen date of
// the year before moves only the planned start back.
test.each([
  // today, the date that stands there: where a planned one is chosen, and one that is past
  ['2027-01-12', undefined, '2026-09-01', '2027-08-31', '2025-09-01', '2027-01-12'],
  ['2027-08-25', undefined, '2026-09-01', '2028-08-31', '2025-09-01', '2027-08-25'],
  ['2027-10-05', '2027-06-14', '2026-09-01', '2028-08-31', '2026-09-01', '2027-10-05'],
  ['2020-01-01', undefined, '2025-09-01', '2027-08-31', '2024-09-01', '2027-08-31'], // the battery ran empty
])('on %s, from %s, a date lies from %s to %s, or from %s to %s', (today, chosen, first, last, firstPast, lastPast) => {
  expect(plannedDays(today, chosen)).toEqual({ first, last });
  expect(pastDays(today)).toEqual({ first: firstPast, last: lastPast });
});
