import { parseTypedBirthDate } from '../../src/core/birthDates';
import type { Day } from '../../src/core/clock';
import type { ClassList } from './classLists';
import { saysYes } from './contents';

/** What only all lines of a list together tell. */
export interface Habits {
  /**
   * An Excel set to English took 12/03/2016 for the 3rd of December, and left 25/03/2016 as a text: no date cell has a day
   * above 12, and no text another.
   */
  readonly exchangedDays: boolean;
  /** The day of a date cell. */
  readonly dayOf: (serial: number) => Day;
  /** Who repeats the class has a cross, and nobody else has anything. */
  readonly marksRepeatersOnly: boolean;
}

export function habitsOf({ lines, sheet: { dayOf } }: ClassList, today: Day): Habits {
  const dates = lines.flatMap(({ cells }) => cells.date_naissance ?? []);
  const counted = dates.flatMap((date) => (typeof date === 'number' ? dayOf(date) : []));
  const written = dates.flatMap((date) => (typeof date === 'string' ? (parseTypedBirthDate(date, today) ?? []) : []));
  const isLate = (date: Day) => Number(date.slice(-2)) > 12;
  const exchangedDays = counted.length > 2 && written.length > 2 && !counted.some(isLate) && written.every(isLate);
  const marks = lines.flatMap(({ cells }) => cells.redoublant ?? []);
  return {
    exchangedDays,
    dayOf: exchangedDays ? (serial) => dayOf(serial).replace(/-(..)-(..)$/, '-$2-$1') : dayOf,
    marksRepeatersOnly: marks.length > 0 && marks.every(saysYes),
  };
}
