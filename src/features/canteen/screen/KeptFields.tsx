import { useState } from 'react';
import { frenchNumber } from '../../../core/numbers';
import { TextField } from '../../../ui/fields/TextField';
import { parseLenientNumber } from '../report/figures';

interface KeptFieldProps<T> {
  value: T;
  onChange: (value: T) => void;
  label?: string;
  hint?: string;
  testId: string;
}

/**
 * Both fields store their value at every keystroke. What is typed stays as it stands while it means that value: « 6, »
 * on the way to « 6,25 ».
 */
function useTyped<T>(value: T, read: (text: string) => T, write: (value: T) => string) {
  const [typed, setTyped] = useState<string>();
  const text = typed !== undefined && read(typed) === value ? typed : write(value);
  return { text, setTyped, onLeave: () => setTyped(undefined) };
}

/** A line of text, kept without the blanks around it. */
export function KeptText({ value, onChange, ...field }: KeptFieldProps<string>) {
  const { text, setTyped, onLeave } = useTyped(value, (typed) => typed.trim(), String);
  const change = (next: string) => {
    const typed = next.slice(0, 160);
    setTyped(typed);
    onChange(typed.trim());
  };
  return (
    <TextField {...field} outlined capitals="sentences" value={text} onChange={change} onLeave={onLeave} leadsOn />
  );
}

interface NumberFieldProps<T extends number | null> extends KeptFieldProps<T> {
  /** What a text means that holds no number. */
  empty: T;
  /** Less than this counts as empty. */
  least?: number;
  whole?: boolean;
  maxLength?: number;
}

export function NumberField<T extends number | null>(props: NumberFieldProps<T>) {
  const { value, onChange, empty, least = -Infinity, whole, maxLength = 20, ...field } = props;
  const read = (text: string) => {
    const typed = parseLenientNumber(text);
    return (typed !== undefined && typed >= least ? typed : empty) as T;
  };
  const { text, setTyped, onLeave } = useTyped(value, read, (known) => (known === null ? '' : frenchNumber(known)));
  const change = (next: string) => {
    // a stock carried over may be below zero: correcting its figures must not turn it round
    const typed = next.replace(whole ? /\D/g : /(?!^-)[^\d.,]/g, '').slice(0, maxLength);
    setTyped(typed);
    onChange(read(typed));
  };
  return (
    <TextField
      {...field}
      outlined
      keyboard={whole ? 'numeric' : 'decimal'}
      value={text}
      onChange={change}
      onLeave={onLeave}
      leadsOn
    />
  );
}
