/*
 * Draws texts with a switch after them in one label, so a tap on the texts also flips it.
 */
import { useControlled } from '../fields/useControlled';
import css from './SwitchRow.module.css';

export interface SwitchRowProps {
  /**
   * Gets the requested state, not the current one. The switch follows `checked`, so the caller has
   * to store the value and pass it back.
   */
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  subtitle?: string;
  disabled?: boolean;
  testId?: string;
}

/** The whole row reacts. */
export function SwitchRow({ checked, onChange, label, subtitle, disabled, testId }: SwitchRowProps) {
  const change = useControlled(onChange);
  return (
    <label className={css.row}>
      <span className={css.texts}>
        <span className="emphasis">{label}</span>
        {subtitle && <span className="body-text">{subtitle}</span>}
      </span>
      <input
        type="checkbox"
        role="switch"
        aria-checked={checked}
        className={css.switch}
        checked={checked}
        disabled={disabled}
        data-testid={testId}
        onChange={(event) => change(event.target.checked)}
      />
    </label>
  );
}
