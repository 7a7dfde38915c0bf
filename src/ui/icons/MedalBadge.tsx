/*
 * Draws a medal's icon at half the badge's size. With a name it is announced as an image, and the
 * label says so where the medal is not yet earned.
 */
import { AppIcon, type Icon } from './AppIcon';
import css from './MedalBadge.module.css';

interface MedalBadgeProps {
  icon: Icon;
  earned: boolean;
  size: number;
  /** Of the medal, where nothing beside it says it. */
  name?: string;
}

export const MedalBadge = ({ icon, earned, size, name }: MedalBadgeProps) => (
  <span
    className={css.medal}
    data-earned={earned || undefined}
    style={{ width: size, height: size }}
    {...(name && { role: 'img', title: name, 'aria-label': earned ? name : `${name}, pas encore gagnée` })}
  >
    <AppIcon icon={icon} size={size / 2} />
  </span>
);
