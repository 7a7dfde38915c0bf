import { useId, useState, type InputHTMLAttributes } from 'react';
import { numberProblem, readNumber } from '../../core/numbers';
import { textLengths } from '../../core/textLengths';
import { describedBy, FieldFrame, type FieldDecoration, type FieldName } from './FieldFrame';
import { focusNextField } from './focusNextField';
import css from './TextField.module.css';
import { useControlled } from './useControlled';
import { useFocusAtOpening } from './useFocusAtOpening';

export type TextFieldProps = TextFieldGiven & FieldName;
export interface TextFieldGiven extends FieldDecoration {
  value: string;
  onChange: (text: string) => void;
  hint?: string;
  keyboard?: 'text' | 'numeric' | 'decimal' | 'tel' | 'email' | 'url';
  capitals?: 'characters' | 'words' | 'sentences';
  /** More than one: at least as many lines are shown, and a new line may be typed. */
  lines?: number;
  /** What is typed beyond it is refused; a counter tells how much is left. */
  maxLength?: number;
  /** The same, where nobody comes near: the counter appears only then. Without either, the field takes a line. */
  longest?: number;
  takesFocus?: boolean;
  /** Each keystroke is stored at once: leaving loses nothing. */
  kept?: boolean;
  autoComplete?: InputHTMLAttributes<HTMLInputElement>['autoComplete'];
  onSubmit?: () => void;
  /** The keyboard's action leads on to the field that follows. */
  leadsOn?: boolean;
  onLeave?: () => void;
  /** What is wrong with the text, told once the field is left: while it is typed it may be half of what is meant. */
  doubt?: string | undefined;
  testId?: string;
}

/** A number is replaced, not continued: 20 and a 3 typed behind it would make 203. */
function selectNumber({ currentTarget: field }: { readonly currentTarget: HTMLInputElement }): void {
  const { value } = field;
  if (!/^(numeric|decimal)$/.test(field.inputMode) || readNumber(value) === undefined) return;
  field.select();
  // Again once a tap has put the cursor where it was; but selecting takes the focus, and the first digit may be there already.
  requestAnimationFrame(() => document.activeElement === field && field.value === value && field.select());
}

/** A text that is no number is told beside every field for numbers: whoever keeps it asks `typedNumber`. */
const problemOf = ({ error, keyboard, value }: TextFieldGiven) =>
  error ||
  (keyboard === 'numeric' || keyboard === 'decimal'
    ? numberProblem(value, { whole: keyboard === 'numeric' })
    : undefined);

export function TextField(given: TextFieldProps) {
  const props = { ...given, error: problemOf(given) };
  const id = useId();
  const field = useFocusAtOpening<HTMLInputElement & HTMLTextAreaElement>(props.takesFocus);
  const change = useControlled(props.onChange);
  const { value, lines = 1, longest = textLengths.line, maxLength = longest } = props;
  const [isTyping, setIsTyping] = useState(false);
  const decoration = { ...props, error: props.error ?? (isTyping ? undefined : props.doubt) };
  const isCounted = props.maxLength !== undefined || value.length >= longest;
  const control = {
    id,
    value,
    maxLength,
    className: css.input,
    placeholder: props.hint,
    'aria-label': props.name,
    inputMode: props.keyboard,
    autoCapitalize: props.capitals ?? 'none',
    autoComplete: props.autoComplete ?? 'off',
    disabled: props.disabled,
    'data-kept': props.kept,
    onBlur: () => {
      setIsTyping(false);
      props.onLeave?.();
    },
    'data-testid': props.testId,
    ...describedBy(id, decoration),
  };
  return (
    <FieldFrame {...decoration} id={id} counter={isCounted ? `${value.length}/${maxLength}` : undefined}>
      {lines > 1 ? (
        <textarea
          {...control}
          ref={field}
          rows={lines}
          style={{ '--lines': lines }}
          onFocus={() => setIsTyping(true)}
          onChange={(event) => change(event.target.value)}
        />
      ) : (
        <input
          {...control}
          ref={field}
          enterKeyHint={props.leadsOn && !props.onSubmit ? 'next' : 'done'}
          onChange={(event) => change(event.target.value)}
          onFocus={(event) => {
            setIsTyping(true);
            selectNumber(event);
          }}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
            if (props.onSubmit) props.onSubmit();
            else if (props.leadsOn) focusNextField(event.currentTarget);
            else event.currentTarget.blur(); // closes the phone's keyboard
          }}
        />
      )}
    </FieldFrame>
  );
}
