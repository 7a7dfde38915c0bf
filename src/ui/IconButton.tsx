import type { Ref } from 'react';
import css from './IconButton.module.css';
import { useTap, type Tap } from './useTap';
import { AppIcon, type Icon } from './icons/AppIcon';

interface IconButtonProps {
  icon: Icon;
  /** What a screen reader says, and what a mouse that rests on it shows. */
  label: string;
  /** What it is for, where several such buttons stand in a list: heard and not seen. */
  about?: string | undefined;
  onTap?: Tap | undefined;
  size?: number;
  /** What it does can't be undone. */
  danger?: boolean;
  testId?: string;
  ref?: Ref<HTMLButtonElement>;
}

export const IconButton = ({ icon, label, about, onTap, size = 24, danger, testId, ref }: IconButtonProps) => (
  <button
    ref={ref}
    type="button"
    className={`ink ${css.button}`}
    aria-label={about ? `${label} : ${about}` : label}
    title={label}
    disabled={!onTap}
    onClick={useTap(onTap)}
    data-danger={danger || undefined}
    data-testid={testId}
  >
    <AppIcon icon={icon} size={size} />
  </button>
);
