import type { ReactNode } from 'react';
import { useTap, type Tap } from '../useTap';
import css from './HeaderRoundButton.module.css';

interface HeaderRoundButtonProps {
  label: string;
  onTap: Tap;
  /** An icon, and what stands above it. */
  children: ReactNode;
  testId?: string;
}

/** In the head of the welcome screen. */
export const HeaderRoundButton = ({ label, onTap, children, testId }: HeaderRoundButtonProps) => (
  <button type="button" className={`ink ${css.button}`} aria-label={label} onClick={useTap(onTap)} data-testid={testId}>
    {children}
  </button>
);
