import type { ReactNode } from 'react';
import css from './TapArea.module.css';

export interface TapAreaProps {
  children: ReactNode;
  onTap?: () => void;
  testId?: string;
  /** Only where the content doesn't name the action. */
  label?: string;
  disabled?: boolean;
}

/** A whole row or block that reacts to a finger; without an action it is a plain block. */
export const TapArea = ({ children, onTap, testId, label, disabled }: TapAreaProps) =>
  onTap ? (
    <button
      type="button"
      className={css.tappable}
      onClick={onTap}
      data-testid={testId}
      aria-label={label}
      disabled={disabled}
    >
      {children}
    </button>
  ) : (
    <div className={css.area} data-testid={testId}>
      {children}
    </div>
  );
