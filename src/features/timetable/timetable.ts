import type { Day } from '../../core/clock';
import { weekday } from '../../core/days';
import { isSection, type Timetable, type TimetableActivity } from '../../data/timetable';

export * from '../../data/timetable';

/**
 * Of several timetables, the one whose weeks hold this one: « Semaines 9 - 32 ». The last goes on to the end of the year,
 * which has more weeks than the programme.
 */
export function timetableOfWeek(timetables: readonly Timetable[], week: number | undefined): Timetable | undefined {
  if (timetables.length === 1) return timetables[0];
  const firstOf = ({ variante }: Timetable) => weeksOf(variante)?.first ?? Infinity;
  return timetables
    .filter((timetable) => week !== undefined && firstOf(timetable) <= week)
    .toSorted((one, other) => firstOf(one) - firstOf(other))
    .at(-1);
}

function weeksOf(variante: string | null) {
  const [, first, last] = /(?<!\d)(\d+)\s*-\s*(\d+)/.exec(variante ?? '') ?? [];
  return first === undefined ? undefined : { first: Number(first), last: Number(last) };
}

/** How many weeks two parts of the year have in common; one without weeks is the whole year. */
export function sharedWeeks(one: string | null, other: string | null): number {
  const year = { first: 1, last: 53 };
  const [a, b] = [weeksOf(one) ?? year, weeksOf(other) ?? year];
  return Math.max(0, Math.min(a.last, b.last) - Math.max(a.first, b.first) + 1);
}

export const classDayKeys = ['LUNDI', 'MARDI', 'JEUDI', 'VENDREDI'] as const;
export type ClassDayKey = (typeof classDayKeys)[number];
const weekdayOfKey: Readonly<Record<ClassDayKey, number>> = { LUNDI: 1, MARDI: 2, JEUDI: 4, VENDREDI: 5 };

/** `JEUDI`; nothing for a day without classes. */
export const weekdayToDayKey = (day: Day): ClassDayKey | undefined =>
  classDayKeys.find((key) => weekdayOfKey[key] === weekday(day));

/** The number of days from a day to a class day of the same week. */
export const daysToClassDay = (from: Day, key: ClassDayKey): number => weekdayOfKey[key] - weekday(from);

/** The activities of a day in their order, without headings and empty lines. */
export const activitiesOn = ({ jours }: Timetable, day: Day): readonly TimetableActivity[] =>
  (jours[weekdayToDayKey(day) ?? ''] ?? []).filter(
    (line): line is TimetableActivity => !isSection(line) && line.activite.trim() !== '',
  );

/** `08H30` gives 510. What follows the time does not matter; nothing where there is none. */
export function minutesOf(time: string): number | undefined {
  const [, hours, minutes] = /^(\d{1,2})\s*[hH:]\s*(\d{2})/.exec(time.trim()) ?? [];
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes);
}
