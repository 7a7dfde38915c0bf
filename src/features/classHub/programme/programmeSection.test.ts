/*
 * Checks the text helpers of the programme section and its link between programme weeks and the
 * calendar, by calling the functions directly without rendering.
 */
import { expect, test } from 'vitest';
import { defaultCalendar, schoolYearForDate } from '../../calendar';
import { chipsOf, lessonChipLabel, lessonLines, shortDisciplineLabel } from './lessonTexts';
import { calendarWeekOfProgrammeWeek, monthsOfSchoolYear, weekText } from './schoolMonths';

test.each([
  ['Exploitation 2 (lecture)', 'Exploit. 2'],
  ['Expression orale', 'Expr. orale'],
  ['EXPRESSION ÉCRITE', 'Expr. écrite'],
  ['Mathématiques', 'Maths'],
  ['Sciences et technologie', 'Sciences'],
  [' EDHC ', 'EDHC'],
])('%s is shortened to %s', (discipline, label) => expect(shortDisciplineLabel(discipline)).toBe(label));

test('the lessons of an entry, on one line or in a chip', () => {
  expect(lessonLines('LE p. 12\n- La ville\n•  Le port\n- La gare')).toBe('La ville · Le port');
  // Only what follows the last " : " is kept, so the headings before the actual lesson disappear.
  expect(lessonChipLabel('- Nombres : mesures : lire une masse\n- Autre')).toBe('lire une masse');
  // The 39 characters exceed 34, so the first 33 are taken; the last of these is the space, which
  // is trimmed before the ellipsis.
  expect(lessonChipLabel(`- ${'a'.repeat(32)} bcdefg`)).toBe(`${'a'.repeat(32)}…`);
  expect(lessonChipLabel(`- ${'a'.repeat(34)}`)).toHaveLength(34);
  // A page reference alone holds no lesson and gives an empty label, which is left out.
  expect(chipsOf(['- Réviser', '- Réviser', 'LE p. 3'].map((contenu) => ({ contenu })))).toEqual(['Réviser']);
});

test('the months of a year, and when a week of the programme is taught', () => {
  const year = schoolYearForDate(defaultCalendar, '2026-10-05')!;
  const months = monthsOfSchoolYear(year);
  expect([months.length, months[0], months.at(-1)]).toEqual([11, '2026-09', '2027-07']);
  // No current week is passed, so the text has the dates alone.
  expect(weekText(calendarWeekOfProgrammeWeek(year, 6)!)).toBe('du 19/10 au 22/10');
  expect(calendarWeekOfProgrammeWeek(year, 60)).toBeUndefined();
});
