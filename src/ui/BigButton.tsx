import type { LucideIcon } from 'lucide-react';
import css from './BigButton.module.css';
import { useTap, type Tap } from './useTap';

interface BigButtonProps {
  label: string;
  icon: LucideIcon;
  /** None: the button is disabled. */
  onTap?: Tap | undefined;
  minHeight?: number;
  secondary?: boolean;
  /** As wide as its content, on one line; otherwise it fills the width that it is given. */
  natural?: boolean;
  testId?: string;
}

export function BigButton({ label, icon: Icon, onTap, minHeight = 52, secondary, natural, testId }: BigButtonProps) {
  return (
    <button
      type="button"
      className={`ink ${css.button}`}
      data-secondary={secondary || undefined}
      data-natural={natural || undefined}
      data-testid={testId}
      disabled={!onTap}
      onClick={useTap(onTap)}
      style={{ minHeight }}
    >
      <Icon size={22} aria-hidden />
      <span>{label}</span>
    </button>
  );
}
