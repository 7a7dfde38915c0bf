import { ProgressRing } from './ProgressRing';
import css from './TextButton.module.css';
import { useMissing } from './useMissing';
import { useTap, type Tap } from './useTap';
import { AppIcon, type Icon } from './icons/AppIcon';

interface TextButtonProps {
  label: string;
  /** What it is for, where several such buttons stand in a list: heard and not seen. */
  about?: string | undefined;
  icon?: Icon;
  onTap?: Tap | undefined;
  /** What is missing for it, said when it is tapped. */
  unavailable?: string | false | undefined;
  /** A ring turns in place of the icon. */
  busy?: boolean;
  /** `filled` for the action that a dialog is about; `danger` for what gives something up: never the strongest one. */
  look?: 'plain' | 'filled' | 'outlined' | 'danger';
  testId?: string;
}

/** The buttons of dialogs, cards and bars; `BigButton` is for a screen's main actions. */
export const TextButton = ({
  label,
  about,
  icon,
  onTap,
  unavailable,
  busy,
  look = 'plain',
  testId,
}: TextButtonProps) => (
  <button
    type="button"
    className={`ink ${css.button}`}
    aria-label={about && `${label} : ${about}`}
    data-look={look}
    data-unavailable={Boolean(unavailable) || undefined}
    disabled={!(onTap || unavailable) || busy}
    onClick={useMissing(unavailable, useTap(onTap))}
    data-testid={testId}
  >
    {busy ? <ProgressRing size={16} stroke={2} color="currentColor" /> : icon && <AppIcon icon={icon} size={16} />}
    {label}
  </button>
);
