import { AppIcon, type Icon } from './AppIcon';
import css from './MedalBadge.module.css';

export const MedalBadge = ({ icon, earned, size }: { icon: Icon; earned: boolean; size: number }) => (
  <span className={css.medal} data-earned={earned || undefined} style={{ width: size, height: size }}>
    <AppIcon icon={icon} size={size / 2} />
  </span>
);
