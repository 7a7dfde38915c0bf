import { expect, test } from 'vitest';
import { currentSchoolYearLabel, preparedSchoolYear, readSchoolYear, schoolYearsFrom } from './schoolYears';

test.each([
  ['2025 / 2026', '2025-2026'],
  [' 2025 — 2026 ', '2025-2026'],
  ['2025-2027', undefined],
  ['25-26', undefined],
  [undefined, undefined],
])('the school year %j is %s', (label, year) => {
  expect(readSchoolYear(label)).toBe(year);
});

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

test.each([
  ['2026-07-31', 0, '2025-2026'],
  ['2026-08-01', 0, '2026-2027'],
  ['2027-03-15', -1, '2025-2026'],
  ['2027-03-15', 1, '2027-2028'],
])('a class made on %s for %i years later is of %s', (today, offset, year) => {
  expect(preparedSchoolYear(today, offset)).toBe(year);
});

test.each([
  ['2026-08-20', '', ['2026-2027', '2027-2028']],
  ['2027-10-05', '2027-2028', ['2027-2028', '2028-2029']],
  ['2027-10-05', '2026-2027', ['2026-2027', '2027-2028', '2028-2029']],
])('on %s, with "%s" chosen, one chooses among %j', (today, chosen, years) => {
  expect(schoolYearsFrom(today, 2, chosen)).toEqual(years);
});
