import css from './SheetAction.module.css';
import { useTap, type Tap } from './useTap';
import { AppIcon, type Icon } from './icons/AppIcon';

interface SheetActionProps {
  icon: Icon;
  label: string;
  detail?: string;
  /** None: it can't be done now, and `detail` says why. */
  onTap: Tap | undefined;
  /** What it does takes something away. */
  danger?: boolean;
  testId?: string;
}

/** One thing that a sheet offers to do. */
export const SheetAction = ({ icon, label, detail, onTap, danger, testId }: SheetActionProps) => (
  <button
    type="button"
    className={`ink ${css.action}`}
    data-danger={danger || undefined}
    disabled={!onTap}
    onClick={useTap(onTap)}
    data-testid={testId}
  >
    <AppIcon icon={icon} size={22} />
    <span>
      {label}
      {detail && <small className={css.detail}>{detail}</small>}
    </span>
  </button>
);
