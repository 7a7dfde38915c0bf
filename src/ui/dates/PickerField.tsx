/*
 * Draws a button in a `FieldFrame` that looks after the label and decoration; the tap handler
 * opens whatever dialog the caller wants.
 */
import { useId } from 'react';
import { describedBy, FieldFrame, type FieldDecoration } from '../fields/FieldFrame';
import { useTap, type Tap } from '../useTap';
import css from './PickerField.module.css';

export interface PickerFieldProps extends FieldDecoration {
  /**
   * Undefined shows `hint` instead and sets `data-empty`.
   */
  text: string | undefined;
  hint: string;
  onTap: Tap;
  testId?: string;
}

/** A field whose value is chosen in a dialog. */
export function PickerField(props: PickerFieldProps) {
  // Frame, button and `describedBy` must share this id, so that label and descriptions point to
  // the button.
  const id = useId();
  return (
    <FieldFrame {...props} id={id}>
      <button
        type="button"
        id={id}
        className={css.field}
        data-empty={!props.text || undefined}
        disabled={props.disabled}
        aria-label={props.label && `${props.label} : ${props.text ?? props.hint}`}
        data-testid={props.testId}
        onClick={useTap(props.onTap)}
        {...describedBy(id, props)}
      >
        {props.text ?? props.hint}
      </button>
    </FieldFrame>
  );
}
