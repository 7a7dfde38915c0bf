import type { ReactNode } from 'react';
import css from './CheckRow.module.css';

export interface CheckRowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  subtitle?: ReactNode;
  /** At the right end. */
  end?: ReactNode;
  disabled?: boolean;
  testId?: string;
}

/** The whole row reacts. */
export const CheckRow = ({ checked, onChange, label, subtitle, end, disabled, testId }: CheckRowProps) => (
  <label className={css.row}>
    <input
      type="checkbox"
      className={css.box}
      checked={checked}
      disabled={disabled}
      data-testid={testId}
      onChange={(event) => onChange(event.target.checked)}
    />
    <span className={css.texts}>
      <span className="emphasis">{label}</span>
      {subtitle && <span className="body-text">{subtitle}</span>}
    </span>
    {end}
  </label>
);
