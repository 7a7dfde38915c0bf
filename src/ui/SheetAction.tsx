import type { LucideIcon } from 'lucide-react';
import css from './SheetAction.module.css';

interface SheetActionProps {
  icon: LucideIcon;
  label: string;
  detail?: string;
  /** None: it can't be done now, and `detail` says why. */
  onTap: (() => void) | undefined;
  /** What it does takes something away. */
  danger?: boolean;
  testId?: string;
}

/** One thing that a sheet offers to do. */
export const SheetAction = ({ icon: Icon, label, detail, onTap, danger, testId }: SheetActionProps) => (
  <button
    type="button"
    className={`ink ${css.action}`}
    data-danger={danger || undefined}
    disabled={!onTap}
    onClick={onTap}
    data-testid={testId}
  >
    <Icon size={22} aria-hidden />
    <span>
      {label}
      {detail && <small className={css.detail}>{detail}</small>}
    </span>
  </button>
);
