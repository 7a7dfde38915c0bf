/*
 * Hands the date field the bounds 2000-01-01 and 2100-01-01, so a day after today lies within
 * them; the caller holds the value.
 */
import type { Day } from '../../../core/clock';
import { DateField } from '../../../ui/dates/DateField';

interface ObservationDayProps {
  today: Day;
  value: Day;
  onChange: (day: Day) => void;
}

export const ObservationDay = ({ today, value, onChange }: ObservationDayProps) => (
  <DateField
    label="Date"
    first="2000-01-01"
    last="2100-01-01"
    initial={today}
    today={today}
    value={value}
    onChange={onChange}
  />
);
