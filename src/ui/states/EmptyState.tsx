/*
 * Fills the place of content that isn't there with a card: an icon, a message and, if given,
 * something to tap. `LoadingOrErrorPanel` also shows its failures through it.
 */
import type { ReactNode } from 'react';
import { SurfaceCard } from '../cards/SurfaceCard';
import type { Icon } from '../icons/AppIcon';
import { IconBadge } from '../icons/IconBadge';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './EmptyState.module.css';

export const EmptyState = ({ icon, message, action }: { icon: Icon; message: string; action?: ReactNode }) => (
  <SurfaceCard>
    <div className={css.state}>
      <IconBadge icon={icon} size={48} circle />
      <p className={css.message}>{frenchSpaces(message)}</p>
      {action && <div className={css.action}>{action}</div>}
    </div>
  </SurfaceCard>
);
