import { addMonths, monthNames, type YearMonth } from '../../../core/days';
import { currentSchoolYearLabel } from '../../../core/schoolYears';

/** `octobre 2026` */
export const monthLabel = (month: YearMonth): string =>
  `${monthNames[Number(month.slice(5, 7)) - 1] ?? ''} ${month.slice(0, 4)}`;

/** A school year begins in September. */
export const schoolYearOfMonth = (month: YearMonth): string => currentSchoolYearLabel('', `${month}-01`);

/** The months whose report may be opened: the next one, this one and the year before, newest first. */
export const reportableMonths = (current: YearMonth): YearMonth[] =>
  Array.from({ length: 14 }, (_, index) => addMonths(current, 1 - index));
