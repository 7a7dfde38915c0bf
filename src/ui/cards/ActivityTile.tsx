/*
 * Draws a coloured row for an activity: a large button with icon, title and arrow, and beside it
 * an optional smaller button. The tint reaches the stylesheet as two custom properties on the
 * wrapper, so both buttons can draw on it. With `soon` set, the subtitle and arrow go and the
 * spoken name changes, while the tap handler stays attached.
 */
import { ArrowRight, Plus } from 'lucide';
import { tintPaleColor, tintStrongColor, type Tint } from '../tints';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './ActivityTile.module.css';

export interface ActivityTileProps {
  icon: Icon;
  tint: Tint;
  title: string;
  subtitle?: string;
  /** Dimmed, with « Bientôt » in place of the subtitle; a tap may still say why. */
  soon?: boolean;
  onTap: Tap;
  /** In a square beside it: the activity's quick entry. */
  quickAdd?: { label: string; onTap: Tap };
  testId?: string;
}

/** What the teacher looks after each day, on the welcome screen. */
export const ActivityTile = ({ icon, tint, title, subtitle, soon, onTap, quickAdd, testId }: ActivityTileProps) => (
  <div className={css.tiles} style={{ '--tint': tintStrongColor(tint), '--pale': tintPaleColor(tint) }}>
    <button
      type="button"
      className={css.tile}
      data-soon={soon || undefined}
      aria-label={soon ? `${title} — Bientôt disponible` : undefined}
      onClick={useTap(onTap)}
      data-testid={testId}
    >
      <span className={css.icon}>
        <AppIcon icon={icon} size={23} />
      </span>
      <span className={css.texts}>
        <span className={css.title}>{title}</span>
        {soon && <span className={css.soon}>Bientôt</span>}
        {!soon && subtitle && <span className={css.subtitle}>{subtitle}</span>}
      </span>
      {!soon && <AppIcon icon={ArrowRight} size={18} />}
    </button>
    {quickAdd && <ActivityQuickAddTile {...quickAdd} />}
  </div>
);

/**
 * A component of its own because `useTap` is a hook: it may not be called conditionally inside
 * ActivityTile, whereas this whole component may come and go with `quickAdd`. It stands beside the
 * main button, as HTML forbids a button within a button.
 */
const ActivityQuickAddTile = ({ label, onTap }: { label: string; onTap: Tap }) => (
  <button
    type="button"
    className={css.add}
    aria-label={label}
    title={label}
    onClick={useTap(onTap)}
    data-testid="activite_ajout_rapide"
  >
    <AppIcon icon={Plus} size={26} />
  </button>
);
