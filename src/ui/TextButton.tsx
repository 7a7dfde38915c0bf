import type { LucideIcon } from 'lucide-react';
import css from './TextButton.module.css';
import { useTap, type Tap } from './useTap';

interface TextButtonProps {
  label: string;
  icon?: LucideIcon;
  onTap?: Tap | undefined;
  /** `filled` for the action that a dialog is about; `danger` for what can't be undone. */
  look?: 'plain' | 'filled' | 'outlined' | 'danger';
  testId?: string;
}

/** The buttons of dialogs, cards and bars; `BigButton` is for a screen's main actions. */
export const TextButton = ({ label, icon: Icon, onTap, look = 'plain', testId }: TextButtonProps) => (
  <button
    type="button"
    className={`ink ${css.button}`}
    data-look={look}
    disabled={!onTap}
    onClick={useTap(onTap)}
    data-testid={testId}
  >
    {Icon && <Icon size={16} aria-hidden />}
    {label}
  </button>
);
