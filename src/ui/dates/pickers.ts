import type { Day } from '../../core/clock';
import type { Navigator } from '../navigator';

export interface DateQuestion {
  first: Day;
  last: Day;
  /** Where the calendar opens; brought to the nearest limit. */
  initial: Day;
  /** Marked in the calendar. */
  today?: Day;
  help?: string;
  cancel?: string;
  confirm?: string;
}
export interface DayRange {
  readonly first: Day;
  readonly last: Day;
}
export interface DateRangeQuestion extends Omit<DateQuestion, 'initial'> {
  initial?: DayRange;
}
export interface TimeQuestion {
  /** `08:30`, as all times here. */
  initial: string;
  first?: string;
  last?: string;
  help?: string;
}

// The calendar is loaded when it is first asked for. Each ends with nothing where the dialog was left.

export const pickDate = async (navigator: Navigator, question: DateQuestion): Promise<Day | undefined> =>
  (await import('./DateDialog')).showDateDialog(navigator, question);

export const pickDateRange = async (navigator: Navigator, question: DateRangeQuestion): Promise<DayRange | undefined> =>
  (await import('./DateRangeDialog')).showDateRangeDialog(navigator, question);

export const pickTime = async (navigator: Navigator, question: TimeQuestion): Promise<string | undefined> =>
  (await import('./TimeDialog')).showTimeDialog(navigator, question);
