import type { FieldName } from './FieldFrame';
import { TextField, type TextFieldGiven } from './TextField';
import { useTyped } from './useTyped';

type KeptTextProps = Omit<TextFieldGiven, 'onLeave' | 'onSubmit' | 'outlined'> & FieldName & { maxLength: number };

/** A text that is stored at every keystroke, without the blanks around it. No counter tells its limit. */
export function KeptText({ value, onChange, maxLength, ...field }: KeptTextProps) {
  const { text, setTyped, onLeave } = useTyped(value, (typed) => typed.trim(), String);
  const change = (next: string) => {
    const typed = next.slice(0, maxLength);
    setTyped(typed);
    onChange(typed.trim());
  };
  return (
    <TextField
      kept
      capitals="sentences"
      leadsOn
      {...field}
      outlined
      longest={maxLength}
      value={text}
      onChange={change}
      onLeave={onLeave}
    />
  );
}
