import { frenchNumber } from '../../../core/numbers';
import type { FieldName } from '../../../ui/fields/FieldFrame';
import { TextField } from '../../../ui/fields/TextField';
import { useTyped } from '../../../ui/fields/useTyped';
import { parseLenientNumber } from '../report/figures';

type NumberFieldProps<T extends number | null> = NumberGiven<T> & FieldName;
interface NumberGiven<T extends number | null> {
  value: T;
  onChange: (value: T) => void;
  labelAbove?: boolean;
  hint?: string;
  testId: string;
  /** What a text means that holds no number. */
  empty: T;
  /** Less than this counts as empty. */
  least?: number;
  whole?: boolean;
  maxLength?: number;
}

/** Its value is stored at every keystroke. */
export function NumberField<T extends number | null>(props: NumberFieldProps<T>) {
  const { value, onChange, empty, least = -Infinity, whole, maxLength = 20, ...field } = props;
  const read = (text: string) => {
    const typed = parseLenientNumber(text);
    return (typed !== undefined && typed >= least ? typed : empty) as T;
  };
  const { text, setTyped, onLeave } = useTyped(value, read, (known) => (known === null ? '' : frenchNumber(known)));
  const change = (next: string) => {
    // a stock carried over may be below zero: correcting its figures must not turn it round
    const typed = next.replace(whole ? /\D/g : least >= 0 ? /[^\d.,]/g : /(?!^-)[^\d.,]/g, '').slice(0, maxLength);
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
