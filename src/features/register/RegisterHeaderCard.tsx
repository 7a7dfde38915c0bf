/*
 * Lays out the head of the register, with a badge, a title and subtitle, and buttons to move on.
 * Whether something can be tapped follows from its handler: without one the title is plain text,
 * the badge an image and a navigation button disabled.
 */
import { ChevronDown } from 'lucide';
import type { ReactNode } from 'react';
import { useTap, type Tap } from '../../ui/useTap';
import css from './RegisterHeaderCard.module.css';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';

interface RegisterHeaderCardProps {
  /**
   * Shown before the texts as it is; Badge below is made for this place.
   */
  badge: ReactNode;
  title: string;
  /** In the colour that marks today, before the subtitle. */
  current?: string | false;
  subtitle: string;
  /** What is done with the day itself. */
  onTap?: Tap | false;
  /** What `onTap` is for, as it is read aloud. */
  hint?: string;
  /**
   * The buttons at the end of the card, such as RegisterNavButton.
   */
  children: ReactNode;
}

/** The day or the month that is shown, and the way to others. */
export const RegisterHeaderCard = ({
  badge,
  title,
  current,
  subtitle,
  onTap,
  hint,
  children,
}: RegisterHeaderCardProps) => (
  <div className={css.place}>
    <section className={css.card}>
      {badge}
      <div className={css.texts} aria-live="polite">
        <h2 className={css.title}>{onTap ? <TitleButton title={title} hint={hint} onTap={onTap} /> : title}</h2>
        <p className={css.subtitle}>
          {current ? <strong className={css.current}>{current}</strong> : null}
          {subtitle}
        </p>
      </div>
      <div className={css.buttons} data-quick>
        {children}
      </div>
    </section>
  </div>
);

/**
 * A component of its own because useTap is a hook and may not be called only when the title can be
 * tapped. The hint is joined to the title in the label, so it belongs with `onTap`.
 */
const TitleButton = ({ title, hint, onTap }: { title: string; hint: string | undefined; onTap: Tap }) => (
  <button type="button" className={css.choice} aria-label={`${title}. ${hint}`} onClick={useTap(onTap)}>
    {title} <AppIcon icon={ChevronDown} size={16} />
  </button>
);

interface BadgeProps {
  top: string;
  number: string;
  label: string;
  onTap?: Tap;
}
export function Badge({ top, number, label, onTap }: BadgeProps) {
  // Called even without a handler, as hooks must run on every render; the result then decides
  // between button and image.
  const tap = useTap(onTap);
  const content = (
    <>
      <span className={css.badgeTop}>{top}</span>
      <span className={css.badgeNumber}>{number}</span>
    </>
  );
  return tap ? (
    <button type="button" className={`ink ${css.badge}`} aria-label={label} title={label} onClick={tap}>
      {content}
    </button>
  ) : (
    <span className={css.badge} role="img" aria-label={label}>
      {content}
    </span>
  );
}

/**
 * Without `onTap` the button stays in its place but is disabled, so its neighbours do not move at
 * either end of the range.
 */
export const RegisterNavButton = ({ icon, label, onTap }: { icon: Icon; label: string; onTap?: Tap }) => (
  <button type="button" className={css.nav} aria-label={label} title={label} disabled={!onTap} onClick={useTap(onTap)}>
    <AppIcon icon={icon} size={22} />
  </button>
);
