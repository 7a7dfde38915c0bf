/*
 * Checks how French and ISO spellings become one `YYYY-MM-DD` day. The strict parser takes whole
 * dates alone; the typed one first rewrites looser text as `7/3/2015` and hands it on.
 * `isNoBirthDate` then tells a slip from text that is no date. Each call gets its own today, since
 * two-digit years hang on it.
 */
import { expect, test } from 'vitest';
import { isNoBirthDate, parseBirthDate, parseTypedBirthDate } from './birthDates';

// With 2026 as this year, 26 is not above 26 and gives 2026, while 27 is above it and gives 1927.
test.each([
  ['2015-3-7', '2015-03-07'],
  ['7/3/2015', '2015-03-07'],
  [' 07.03.15 ', '2015-03-07'],
  ['7/03.2015', '2015-03-07'],
  ['29/02/2016', '2016-02-29'],
  ['1/1/26', '2026-01-01'],
  ['1/1/27', '1927-01-01'],
  ['2015-13-01', undefined],
  ['30/02/2015', undefined],
  ['07/03/0215', undefined],
  ['07/03/2105', undefined],
  ['7-3-2015', undefined],
  ['vers 2015', undefined],
  ['', undefined],
])('%s is the birth date %s', (text, day) => {
  expect(parseBirthDate(text, '2026-10-05')).toBe(day);
});

// 2010 counts as 2026, the first possible year; else 15 would become 1915 and 2015 be refused as
// future.
test('on a phone whose date is lost a pupil is no older, and was born all the same', () => {
  expect(['7/3/15', '2015-03-07'].map((text) => parseBirthDate(text, '2010-01-01'))).toEqual([
    '2015-03-07',
    '2015-03-07',
  ]);
});

// `jui` begins both juin and juillet, so no month is chosen.
test.each([
  ['7/3/15', '2015-03-07'],
  ['2015-3-7', '2015-03-07'],
  ['7-3-2015', '2015-03-07'],
  ['07 03 15', '2015-03-07'],
  ['07032015', '2015-03-07'],
  ['070315', '2015-03-07'],
  ['07/032015', '2015-03-07'],
  ['22 avril 2015', '2015-04-22'],
  ['01 JANV. 2015', '2015-01-01'],
  ['1er août 15', '2015-08-01'],
  ['né le 14-févr-2015', '2015-02-14'],
  ['le 01/05/2017', '2017-05-01'],
  ['22 / 12 / 2016', '2016-12-22'],
  ['3 jui 2015', undefined],
  ['20150307', undefined],
  ['30022015', undefined],
  ['vers 2015', undefined],
])('%s is typed for the birth date %s', (text, day) => {
  expect(parseTypedBirthDate(text, '2026-10-05')).toBe(day);
});

test('a date that cannot be is told from what is no date at all, and was it not typed to its end it is none', () => {
  const slips = [
    '0703215',
    '07/03/215',
    '31/02/2015',
    '310215',
    '07/03/0215',
    '0215-03-07',
    '31 février 2015',
    '7/13/15',
    '7/3/',
    '7/3/1',
    '7/3/201',
    '70315',
    '0703201',
  ];
  const others = ['', 'vers 2015', '2015', '7/3/15', '2014 ou 2015', 'né en mars 2015'];
  // The filter keeps the order, so equality proves both that every slip is caught and that none of
  // the others is.
  expect([...slips, ...others].filter((text) => isNoBirthDate(text, '2026-10-05'))).toEqual(slips);
});
