/*
 * Picks a day through a DateField whose limits depend on today alone for something past, or on
 * today and the value already held for something planned.
 */
import type { Day } from '../../../core/clock';
import { pastDays, plannedDays } from '../../../core/schoolYears';
import { DateField } from '../../../ui/dates/DateField';

interface DayFieldProps {
  label?: string;
  today: Day;
  value: Day;
  /** What was observed: never on a day ahead. */
  isPast?: boolean;
  onChange: (day: Day) => void;
}

export const DayField = ({ label = 'Date', today, isPast, ...field }: DayFieldProps) => (
  <DateField
    {...(isPast ? pastDays(today) : plannedDays(today, field.value))}
    {...{ label, today, initial: today, ...field }}
  />
);
