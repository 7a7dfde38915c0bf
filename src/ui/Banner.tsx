/*
 * Draws one strip with an icon, a sentence and, where given, an action, a closing cross and a line
 * below. It keeps no state of its own: whoever puts it among the banners also changes or removes
 * it.
 */
import { X } from 'lucide';
import type { ReactNode } from 'react';
import css from './Banner.module.css';
import { IconButton } from './IconButton';
import { AppIcon, type Icon } from './icons/AppIcon';
import { ProgressRing } from './ProgressRing';
import { frenchSpaces } from './texts/frenchSpaces';
import { useTap, type Tap } from './useTap';

export interface BannerProps {
  icon: Icon;
  text: string;
  /**
   * While `busy`, a ring takes the place of the label and the button is disabled, so a second tap
   * does nothing.
   */
  action?: { label: string; onTap: Tap; busy?: boolean; testId?: string } | undefined;
  /** In another colour. */
  urgent?: boolean;
  /**
   * Without it there is no cross, and the banner stays until its owner takes it away.
   */
  onClose?: (() => void) | undefined;
  /** A line below the text. */
  children?: ReactNode;
  testId?: string;
}

/** One of the navigator's `banners`, above every screen; dark in both themes. */
export function Banner({ icon, text, action, urgent, onClose, children, testId }: BannerProps) {
  // Called even without an action, since React needs the same hooks at every render.
  const act = useTap(action?.onTap);
  // `urgent || undefined` leaves the attribute out when false; React would otherwise write
  // `data-urgent="false"`, which a selector on its mere presence still matches.
  return (
    <aside className={css.banner} data-urgent={urgent || undefined} data-testid={testId}>
      <AppIcon icon={icon} size={22} />
      <p role="status">{frenchSpaces(text)}</p>
      {action && (
        <button
          type="button"
          className={`ink ${css.action}`}
          disabled={action.busy}
          onClick={act}
          data-testid={action.testId}
        >
          {action.busy ? <ProgressRing size={16} stroke={2} color="currentColor" /> : action.label}
        </button>
      )}
      {onClose && <IconButton icon={X} label="Fermer" onTap={onClose} />}
      {children && <div className={css.progress}>{children}</div>}
    </aside>
  );
}
