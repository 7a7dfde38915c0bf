import type { ReactNode } from 'react';
import { useTap, type Tap } from '../useTap';
import css from './TapArea.module.css';

export interface TapAreaProps {
  children: ReactNode;
  onTap?: Tap | undefined;
  testId?: string;
  /** Only where the content doesn't name the action. */
  label?: string;
  disabled?: boolean;
}

/** A whole row or block that reacts to a finger; without an action it is a plain block. */
export function TapArea({ children, onTap, testId, label, disabled }: TapAreaProps) {
  const tap = useTap(onTap);
  return tap ? (
    <button
      type="button"
      className={css.tappable}
      onClick={tap}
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
}
