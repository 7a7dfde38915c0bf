import type { Day } from './clock';
import { twoDigits } from './days';

/** What teachers type as a date: `2015-3-7`, `7/3/2015`, `07.03.15`. Nothing where it names no day of the calendar. */
export function parseBirthDate(text: string, today: Day): Day | undefined {
  const trimmed = text.trim();
  const [, isoYear, isoMonth, isoDay] = /^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(trimmed) ?? [];
  const [, day = isoDay, month = isoMonth, year = isoYear] =
    /^(\d{1,2})[/.](\d{1,2})[/.](\d{4}|\d{2})$/.exec(trimmed) ?? [];
  if (!day || !month || !year) return undefined;
  // A year of two digits is the latest one that has begun.
  const century = Number(year) > Number(today.slice(2, 4)) ? '19' : '20';
  const date = `${year.length === 2 ? century + year : year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`;
  const moment = new Date(`${date}T00:00:00Z`);
  return !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(date) ? date : undefined;
}

/** The same while it is typed or comes from a list: digits are quicker without the slashes, and many write dashes. */
export function parseTypedBirthDate(text: string, today: Day): Day | undefined {
  const [, ...parts] =
    /^(\d\d?)[ -]+(\d\d?)[ -]+(\d{4}|\d\d)$/.exec(text.trim()) ??
    /^(\d\d)(\d\d)((?:19|20)?\d\d)$/.exec(text.trim()) ??
    [];
  return parseBirthDate(parts.length > 0 ? parts.join('/') : text, today);
}

/** The age in the year in which the school year ends; nothing where it cannot be a pupil's. */
export function ageInSchoolYear(born: Day | undefined, schoolYear: string): number | undefined {
  const lastYear = schoolYear.split('-').at(-1)!.trim();
  if (!born || !/^\d+$/.test(lastYear)) return undefined;
  const age = Number(lastYear) - Number(born.slice(0, 4));
  return age >= 0 && age <= 30 ? age : undefined;
}
