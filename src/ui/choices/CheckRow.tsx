/*
 * Draws a checkbox with its texts inside one label, so the browser passes a tap on the texts on to
 * the box.
 */
import type { ReactNode } from 'react';
import { useControlled } from '../fields/useControlled';
import css from './CheckRow.module.css';

export interface CheckRowProps {
  checked: boolean;
  /**
   * Receives the state asked for. The box shows `checked`, so the caller must pass the new value
   * back for it to last.
   */
  onChange: (checked: boolean) => void;
  label: string;
  subtitle?: ReactNode;
  /** At the right end. */
  end?: ReactNode;
  disabled?: boolean;
  /** Nothing goes on without it: a button that misses it leads here. */
  required?: boolean;
  testId?: string;
}

/** The whole row reacts. */
export function CheckRow({ checked, onChange, label, subtitle, end, disabled, required, testId }: CheckRowProps) {
  const change = useControlled(onChange);
  // `end` lies within the label too: tapping plain content there toggles the box, while a button
  // there keeps its own tap.
  return (
    <label className={css.row}>
      <input
        type="checkbox"
        className={css.box}
        checked={checked}
        disabled={disabled}
        aria-required={required}
        data-testid={testId}
        onChange={(event) => change(event.target.checked)}
      />
      <span className={css.texts}>
        <span className="emphasis">{label}</span>
        {subtitle && <span className="body-text">{subtitle}</span>}
      </span>
      {end}
    </label>
  );
}
