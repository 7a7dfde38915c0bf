import { possibleDay, type Day } from './clock';
import { twoDigits } from './days';
import { normaliseSearchText } from './searchText';

/**
 * What teachers type as a date: `2015-3-7`, `7/3/2015`, `07.03.15`. Nothing where it names no day of the calendar, or a year
 * in which no pupil was born: `0215` is a slip.
 */
export function parseBirthDate(text: string, today: Day): Day | undefined {
  const trimmed = text.trim();
  const [, isoYear, isoMonth, isoDay] = /^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(trimmed) ?? [];
  const [, day = isoDay, month = isoMonth, year = isoYear] =
    /^(\d{1,2})[/.](\d{1,2})[/.](\d{4}|\d{2})$/.exec(trimmed) ?? [];
  if (!day || !month || !year) return undefined;
  const thisYear = possibleDay(today).slice(0, 4);
  // A year of two digits is the latest one that has begun.
  const century = Number(year) > Number(thisYear.slice(2)) ? '19' : '20';
  const date = `${year.length === 2 ? century + year : year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`;
  if (date < '1900' || date.slice(0, 4) > thisYear) return undefined;
  const moment = new Date(`${date}T00:00:00Z`);
  return !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(date) ? date : undefined;
}

const monthNames = 'janvier fevrier mars avril mai juin juillet aout septembre octobre novembre decembre'.split(' ');

/**
 * The same while it is typed or comes from a list: digits are quicker without the slashes, and many write dashes, blanks
 * or the month's name: `070315`, `7 - 3 - 2015`, `le 1er janv. 2015`.
 */
export function parseTypedBirthDate(text: string, today: Day): Day | undefined {
  const date = writtenDate(text);
  return date === undefined ? undefined : parseBirthDate(date, today);
}

/** `31/02/2015` and `07/03/201` are slips; « vers 2015 » is all that is known of many. */
export function isNoBirthDate(text: string, today: Day): boolean {
  const isHalf = /^\s*(?:\d{1,2}[\s/.-]+\d{1,2}[\s/.-]+(?:\d|\d{3})?|\d{5}|\d{7})\s*$/.test(text.slice(0, 50));
  return isHalf || (writtenDate(text) !== undefined && parseTypedBirthDate(text, today) === undefined);
}

/** Whether somebody who goes to school may be born on this day. */
export function isPupilsBirth(born: Day, today: Day): boolean {
  const years = Number(possibleDay(today).slice(0, 4)) - Number(born.slice(0, 4));
  return years > 0 && years < 25;
}

/** Day, month and year as numbers, `7/3/2015`, whether there is such a day or not; nothing where one of them is missing. */
function writtenDate(text: string): string | undefined {
  // No date is longer, and what stands in a cell may be endless.
  if (text.length > 50) return undefined;
  const words = normaliseSearchText(text).replace(/^(ne\S* )?le /, '');
  // one of the slashes may be missing
  const digits = /^\d\d\D?\d\d\D?\d{4}$/.test(words) ? words.replace(/\D/g, '') : words;
  const parts = /^(\d\d)(\d\d)((?:19|20)?\d\d)$/.exec(digits)?.slice(1) ?? words.split(/[^a-z0-9]+/).filter(Boolean);
  const [day = '', month = '', year = ''] = /^\d{4}$/.test(parts[0] ?? '') ? parts.toReversed() : parts;
  const named = monthNames.filter((name) => month.length > 2 && name.startsWith(month));
  const number = named.length === 1 ? monthNames.indexOf(named[0]!) + 1 : month;
  const date = `${day.replace(/^1er$/, '1')}/${number}/${year}`;
  return parts.length === 3 && /^\d{1,2}\/\d{1,2}\/(\d\d|\d{4})$/.test(date) ? date : undefined;
}

/** The age in the year in which the school year ends; nothing where it cannot be a pupil's. */
export function ageInSchoolYear(born: Day | undefined, schoolYear: string): number | undefined {
  const lastYear = schoolYear.split('-').at(-1)!.trim();
  if (!born || !/^\d+$/.test(lastYear)) return undefined;
  const age = Number(lastYear) - Number(born.slice(0, 4));
  return age >= 0 && age <= 30 ? age : undefined;
}
