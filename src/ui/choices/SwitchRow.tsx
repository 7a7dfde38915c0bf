import css from './SwitchRow.module.css';

export interface SwitchRowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  subtitle?: string;
  disabled?: boolean;
  testId?: string;
}

/** The whole row reacts. */
export const SwitchRow = ({ checked, onChange, label, subtitle, disabled, testId }: SwitchRowProps) => (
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
      onChange={(event) => onChange(event.target.checked)}
    />
  </label>
);
