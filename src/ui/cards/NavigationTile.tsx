/*
 * Shows a badge, two texts and a chevron on a compact SurfaceCard that reacts as a whole. Both
 * texts pass through `frenchSpaces` first.
 */
import { ChevronIcon } from '../icons/ChevronIcon';
import type { Icon } from '../icons/AppIcon';
import { IconBadge } from '../icons/IconBadge';
import { frenchSpaces } from '../texts/frenchSpaces';
import type { Tap } from '../useTap';
import css from './NavigationTile.module.css';
import { SurfaceCard } from './SurfaceCard';

export interface NavigationTileProps {
  icon: Icon;
  title: string;
  subtitle: string;
  onTap: Tap;
  /**
   * Reaches the badge alone; the card's background stays the same.
   */
  warm?: boolean;
  testId?: string;
}

/**
 * The layout uses spans since the card around it becomes a button, where div and p are not valid
 * content.
 */
export const NavigationTile = ({ icon, title, subtitle, onTap, warm, testId }: NavigationTileProps) => (
  <SurfaceCard compact onTap={onTap} testId={testId}>
    <span className={css.tile}>
      <span className={css.row}>
        <IconBadge icon={icon} circle warm={warm} />
        <span className={css.texts}>
          <span className="title">{frenchSpaces(title)}</span>
          <span className="body-text">{frenchSpaces(subtitle)}</span>
        </span>
        <span className={css.chevron}>
          <ChevronIcon />
        </span>
      </span>
    </span>
  </SurfaceCard>
);
