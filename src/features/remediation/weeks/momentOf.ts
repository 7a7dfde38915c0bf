import type { Day } from '../../../core/clock';

/** Sorts sessions and lessons as they follow each other: `2026-10-05T08:30`. Timetables write `08H30` and `8:30`. */
export const momentOf = (date: Day, time: string): string =>
  `${date}T${time.trim().replace(/\D+/, ':').padStart(5, '0').slice(0, 5)}`;
