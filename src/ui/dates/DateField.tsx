/*
 * Shows a chosen day as text and asks for another through `pickDate`. The field holds no day
 * itself: the answer goes to `onChange`, and the new text comes back with `value`.
 */
import { CalendarDays } from 'lucide';
import type { Day } from '../../core/clock';
import { formatFullDate } from '../../core/days';
import type { FieldDecoration } from '../fields/FieldFrame';
import { useRoute } from '../navigator';
import { PickerField } from './PickerField';
import { pickDate, type DateQuestion } from './pickers';

export interface DateFieldProps extends FieldDecoration, Omit<DateQuestion, 'cancel' | 'confirm'> {
  value: Day | undefined;
  onChange: (day: Day) => void;
  hint?: string;
  testId?: string;
}

/** `initial`: where the calendar opens while no day is chosen. */
export function DateField({ value, onChange, first, last, initial, today, help, ...field }: DateFieldProps) {
  const { navigator } = useRoute();
  const choose = async () => {
    // The calendar opens on the chosen day before `initial`, and the field's label serves as its
    // title when `help` is missing.
    const day = await pickDate(navigator, { first, last, today, help: help ?? field.label, initial: value ?? initial });
    // Leaving the dialog answers undefined, which keeps the old day.
    if (day) onChange(day);
  };
  const text = value && formatFullDate(value);
  return <PickerField icon={CalendarDays} hint="Choisir une date" {...field} text={text} onTap={choose} />;
}
