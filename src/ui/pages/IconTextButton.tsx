/*
 * Draws a button with an icon before its visible label, which is disabled as long as no `onTap` is
 * given.
 */
import { AppIcon, type Icon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './IconTextButton.module.css';

/**
 * `useTap` is called without an `onTap` too, since a hook must run on every render.
 */
export const IconTextButton = ({ label, icon, onTap }: { label: string; icon: Icon; onTap?: Tap }) => (
  <button type="button" className={css.button} disabled={!onTap} onClick={useTap(onTap)}>
    <AppIcon icon={icon} size={20} />
    {label}
  </button>
);
