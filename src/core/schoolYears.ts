import type { Day } from './clock';

/** `2026-2027`, however its years are joined; nothing where they do not follow each other. */
export function readSchoolYear(text: string): string | undefined {
  const label = text.trim().replace(/\s*[–—/]\s*|\s+-\s+/g, '-');
  const [, first, second] = /^(20\d\d)-(20\d\d)$/.exec(label) ?? [];
  return Number(second) === Number(first) + 1 ? label : undefined;
}

/** The school year of the teacher's profile; where it has none, that of the day, which changes on 1 September. */
export const currentSchoolYearLabel = (profileYear: string, today: Day): string =>
  readSchoolYear(profileYear) ?? yearBegunBy(today, '09');

/** The school year that schools and classes made on this day are for: it changes on 1 August, when they are prepared. */
export const schoolYearOfDate = (day: Day): string => yearBegunBy(day, '08');

/** The same, so many years later or earlier. */
export function schoolYearLabel(today: Day, offset = 0): string {
  const first = Number(schoolYearOfDate(today).slice(0, 4)) + offset;
  return `${first}-${first + 1}`;
}

/** The label as the backend wants it; `current` where it cannot be read. */
export const normaliseSchoolYear = (label: string | undefined, current: string): string =>
  readSchoolYear(label ?? '') ?? current;

function yearBegunBy(day: Day, month: string): string {
  const year = Number(day.slice(0, 4)) - (day.slice(5, 7) < month ? 1 : 0);
  return `${year}-${year + 1}`;
}
