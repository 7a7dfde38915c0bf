/*
 * Draws an icon on a badge, round or with corners that grow with it: a size of 44 gives a radius
 * of 13.2 px and an icon of about 21 px.
 */
import { AppIcon, type Icon } from './AppIcon';
import css from './IconBadge.module.css';

export interface IconBadgeProps {
  icon: Icon;
  size?: number;
  warm?: boolean;
  circle?: boolean;
}

export const IconBadge = ({ icon, size = 44, warm, circle }: IconBadgeProps) => (
  <span
    className={css.badge}
    data-warm={warm || undefined}
    style={{ width: size, height: size, borderRadius: circle ? '50%' : size * 0.3 }}
  >
    <AppIcon icon={icon} size={size * 0.48} />
  </span>
);
