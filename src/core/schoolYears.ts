import type { Day } from './clock';

/** `2026-2027`, however its years are joined; nothing where they do not follow each other. */
function readSchoolYear(text: string): string | undefined {
  const label = text.trim().replace(/\s*[–—/]\s*|\s+-\s+/g, '-');
  const [, first, second] = /^(20\d\d)-(20\d\d)$/.exec(label) ?? [];
  return Number(second) === Number(first) + 1 ? label : undefined;
}

/** The school year of the teacher's profile; where it has none, that of the day, which changes on 1 September. */
export function currentSchoolYearLabel(profileYear: string, today: Day): string {
  const year = Number(today.slice(0, 4)) - (today.slice(5, 7) < '09' ? 1 : 0);
  return readSchoolYear(profileYear) ?? `${year}-${year + 1}`;
}

/** The label as the backend wants it; `current` where it cannot be read. */
export const normaliseSchoolYear = (label: string | undefined, current: string): string =>
  readSchoolYear(label ?? '') ?? current;
