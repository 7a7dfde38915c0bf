import { useState } from 'react';
import { frenchNumber, numberProblem, typedNumber, type NumberKind } from '../../core/numbers';
import type { FieldName } from './FieldFrame';
import { TextField, type TextFieldGiven } from './TextField';

interface NumberGiven<T extends number | null>
  extends Omit<TextFieldGiven, 'value' | 'onChange' | 'onLeave' | 'keyboard' | 'error'>, NumberKind {
  value: T;
  onChange: (value: T) => void;
  /** What an empty field means. */
  empty: T;
  /** Less than this counts as empty. */
  least?: number;
}
type NumberFieldProps<T extends number | null> = NumberGiven<T> & FieldName;

/**
 * A number that is stored at every keystroke. A text that is none is told beside the field, and the number that stood there
 * before it was typed stays.
 */
export function NumberField<T extends number | null>(props: NumberFieldProps<T>) {
  const { value, onChange, empty, least = -Infinity, whole, decimalPoint, maxLength = 20, ...field } = props;
  const kind = { whole, decimalPoint };
  const [typing, setTyping] = useState<{ text: string; value: T; before: T; problem?: string | undefined }>();
  // something else may have changed it since
  const typed = typing?.value === value ? typing : undefined;
  const change = (next: string) => {
    const text = next.slice(0, maxLength);
    const before = typed ? typed.before : value;
    const number = typedNumber(text, kind);
    const now = number === undefined ? before : ((number !== null && number >= least ? number : empty) as T);
    setTyping({ text, value: now, before, problem: numberProblem(text, kind) });
    onChange(now);
  };
  const leave = () => setTyping(typed?.problem ? { ...typed, text: written(value), before: value } : undefined);
  return (
    <TextField
      leadsOn
      {...field}
      outlined
      keyboard={whole ? 'numeric' : 'decimal'}
      value={typed?.text ?? written(value)}
      onChange={change}
      onLeave={leave}
      error={typed?.problem}
    />
  );
}
const written = (value: number | null): string => (value === null ? '' : frenchNumber(value));
