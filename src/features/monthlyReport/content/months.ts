import { addMonths, type YearMonth } from '../../../core/days';
import { schoolYearOfDay } from '../../../core/schoolYears';

/** A school year begins in September. */
export const schoolYearOfMonth = (month: YearMonth): string => schoolYearOfDay(`${month}-01`);

/** The months whose report may be opened: the next one, this one and the year before, newest first. */
export const reportableMonths = (current: YearMonth): YearMonth[] =>
  Array.from({ length: 14 }, (_, index) => addMonths(current, 1 - index));
