import type { Day } from '../../../core/clock';
import { DateField } from '../../../ui/dates/DateField';

interface DayFieldProps {
  label?: string;
  today: Day;
  value: Day;
  onChange: (day: Day) => void;
}

/** Any day, of a past year too: what was noted on paper is entered later. */
export const DayField = ({ label = 'Date', today, ...field }: DayFieldProps) => (
  <DateField label={label} first="2000-01-01" last="2100-01-01" initial={today} today={today} {...field} />
);
