import { isImpossibleDay, possibleDay, type Day } from './clock';

/** A school year as it is stored, shown and sent: `2026-2027`. Written so, the later of two sorts after the other. */
export type SchoolYear = string;

/** The first that the application was made for: whatever was stored without its year is of this one. */
export const firstSchoolYear: SchoolYear = '2026-2027';

/** `2026-2027`, however its years are joined; nothing where they do not follow each other. */
export function readSchoolYear(text: string | null | undefined): SchoolYear | undefined {
  const [, first, second] = /^\s*(20\d\d)\s*[-–—/]\s*(20\d\d)\s*$/.exec(text ?? '') ?? [];
  return Number(second) === Number(first) + 1 ? `${first}-${second}` : undefined;
}

/** The school year of something that says which one: a class, a record, a document. */
export const schoolYearOf = (text: string | null | undefined): SchoolYear => readSchoolYear(text) ?? firstSchoolYear;

/** Where the phone keeps something of one school year. The first one's was kept before its name had a year. */
export const keyInYear = (key: string, year: string): string =>
  schoolYearOf(year) === firstSchoolYear ? key : `${key}_${schoolYearOf(year)}`;

export function yearsLater(year: SchoolYear, count: number): SchoolYear {
  const first = Number(year.slice(0, 4)) + count;
  return `${first}-${first + 1}`;
}

/** Both days belong to it. A year ends when the next one begins, on 1 September. */
export const daysOfSchoolYear = (year: SchoolYear): { readonly first: Day; readonly last: Day } => ({
  first: `${year.slice(0, 4)}-09-01`,
  last: `${year.slice(5)}-08-31`,
});

/** The school year that a day belongs to: it changes on 1 September. */
export const schoolYearOfDay = (day: Day): SchoolYear => yearBegunBy(day, '09');

interface Days {
  readonly first: Day;
  readonly last: Day;
}
/** Where the date of something planned is chosen: in the school year of today, that of `chosen`, and the one prepared. */
export function plannedDays(today: Day, chosen: Day = today): Days {
  const [first, last] = [chosen, today].map((day) => schoolYearOfDay(possibleDay(day))).toSorted() as [string, string];
  return {
    first: daysOfSchoolYear(first).first,
    last: daysOfSchoolYear(yearToPrepare(last, possibleDay(today))).last,
  };
}
/** Where the date of something that was done is chosen: last year's too, never one ahead, unless the phone's date is lost. */
export const pastDays = (today: Day): Days => ({
  first: daysOfSchoolYear(yearsLater(schoolYearOfDay(possibleDay(today)), -1)).first,
  last: isImpossibleDay(today) ? plannedDays(today).last : today,
});

/**
 * The school year that schools and classes made on this day are for, or one so many years later: it changes on 1 August,
 * when they are prepared.
 */
export const preparedSchoolYear = (day: Day, later = 0): SchoolYear => yearsLater(yearBegunBy(day, '08'), later);

/**
 * The school year of a month (9 is September) that a class plans. In July and August, the months from September to December
 * are those of the next one, also for who has no class of that year yet.
 */
export function yearOfPlannedMonth(month: number, ofClass: string, today: Day): SchoolYear {
  const year = schoolYearOf(ofClass);
  const { last } = daysOfSchoolYear(year);
  const isSummer = `${last.slice(0, 4)}-07-01` <= today && today <= last;
  return month >= 9 && isSummer ? yearsLater(year, 1) : year;
}

/** The school year for which a class prepares its next weeks: from July on, and once its own is over, the one after it. */
export const yearToPrepare = (ofClass: string, today: Day): SchoolYear =>
  isYearOver(ofClass, today) ? schoolYearOfDay(today) : yearOfPlannedMonth(9, ofClass, today);

/** Whether the school year that a text names has ended; a text that names none has no end. */
export const isYearOver = (text: string | null | undefined, today: Day): boolean =>
  (readSchoolYear(text) ?? '9') < schoolYearOfDay(today);

/** The school year of the teacher's profile until it is over; then, and where it has none, that of the day. */
export function currentSchoolYearLabel(profileYear: string, today: Day): SchoolYear {
  const year = schoolYearOfDay(today);
  const ofProfile = readSchoolYear(profileYear);
  return ofProfile && ofProfile > year ? ofProfile : year;
}

/** So many years to choose from: the current one and those after it, and the one that is chosen already. */
export function schoolYearsFrom(today: Day, count: number, chosen = ''): readonly SchoolYear[] {
  const year = schoolYearOfDay(today);
  const first = year > firstSchoolYear ? year : firstSchoolYear;
  const years = Array.from({ length: count }, (_, offset) => yearsLater(first, offset));
  const known = readSchoolYear(chosen);
  return known && !years.includes(known) ? [known, ...years].toSorted() : years;
}

const yearBegunBy = (day: Day, month: string): SchoolYear => {
  const first = Number(day.slice(0, 4)) - (day.slice(5, 7) < month ? 1 : 0);
  return `${first}-${first + 1}`;
};
