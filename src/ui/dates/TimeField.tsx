/*
 * Shows a chosen time and asks for another through `pickTime`; like the date field it leaves the
 * value to its owner.
 */
import { Clock } from 'lucide-react';
import type { FieldDecoration } from '../fields/FieldFrame';
import { useRoute } from '../navigator';
import { PickerField } from './PickerField';
import { pickTime, type TimeQuestion } from './pickers';

export interface TimeFieldProps extends FieldDecoration, Partial<TimeQuestion> {
  /** `08:30` */
  value: string | undefined;
  onChange: (time: string) => void;
  hint?: string;
  testId?: string;
}

/** `initial`: where the dialog starts while no time is chosen. */
export function TimeField({ value, onChange, first, last, initial = '08:00', help, ...field }: TimeFieldProps) {
  const { navigator } = useRoute();
  const choose = async () => {
    // The present value comes before `initial`, so reopening starts from the last choice.
    const time = await pickTime(navigator, { first, last, help: help ?? field.label, initial: value ?? initial });
    // Undefined means that the dialog was left. Midnight still passes, as `00:00` is a non-empty
    // string.
    if (time) onChange(time);
  };
  return <PickerField icon={Clock} hint="Choisir une heure" {...field} text={value} onTap={choose} />;
}
