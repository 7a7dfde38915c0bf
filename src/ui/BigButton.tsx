import css from './BigButton.module.css';
import { ProgressRing } from './ProgressRing';
import { useMissing } from './useMissing';
import { useTap, type Tap } from './useTap';
import { AppIcon, type Icon } from './icons/AppIcon';

interface BigButtonProps {
  label: string;
  icon: Icon;
  /** None: the button is disabled. */
  onTap?: Tap | undefined;
  /** What is missing for it, said when it is tapped. */
  unavailable?: string | false | undefined;
  /** A ring turns in place of the icon. */
  busy?: boolean | undefined;
  minHeight?: number;
  secondary?: boolean;
  /** As wide as its content, on one line; otherwise it fills the width that it is given. */
  natural?: boolean;
  testId?: string;
}

export function BigButton(given: BigButtonProps) {
  const { label, icon, onTap, unavailable, busy, minHeight = 52, secondary, natural, testId } = given;
  return (
    <button
      type="button"
      className={`ink ${css.button}`}
      data-secondary={secondary || undefined}
      data-natural={natural || undefined}
      data-testid={testId}
      data-unavailable={Boolean(unavailable) || undefined}
      disabled={!(onTap || unavailable) || busy}
      onClick={useMissing(unavailable, useTap(onTap))}
      style={{ minHeight }}
    >
      {busy ? <ProgressRing size={22} stroke={3} color="currentColor" /> : <AppIcon icon={icon} size={22} />}
      <span>{label}</span>
    </button>
  );
}
