import type { Day } from '../../../core/clock';
import { monthNames, type YearMonth } from '../../../core/days';

/** `novembre`, also of a day. */
export const frenchMonthName = (key: YearMonth): string => monthNames[Number(key.slice(5, 7)) - 1] ?? '';

/** `NOVEMBRE 2026` */
export const canteenMonthTitle = (key: YearMonth): string => `${frenchMonthName(key).toUpperCase()} ${key.slice(0, 4)}`;

export const capitalizeFirst = (text: string): string => text.slice(0, 1).toUpperCase() + text.slice(1);

/** `03/11`; nothing for a date that is damaged. */
export const shortDayMonth = (date: Day): string =>
  date.length < 10 ? '' : `${date.slice(8, 10)}/${date.slice(5, 7)}`;
