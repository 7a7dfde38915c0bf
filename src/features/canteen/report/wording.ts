import { monthAndYear, type YearMonth } from '../../../core/days';

/** `NOVEMBRE 2026` */
export const canteenMonthTitle = (key: YearMonth): string => monthAndYear(key).toUpperCase();
