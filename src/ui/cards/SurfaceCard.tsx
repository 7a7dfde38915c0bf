import type { CSSProperties, ReactNode } from 'react';
import { useTap, type Tap } from '../useTap';
import css from './SurfaceCard.module.css';

export interface SurfaceCardProps {
  children: ReactNode;
  /** The whole card becomes a button: it then holds no other control. */
  onTap?: Tap | undefined;
  colour?: string;
  /** As in CSS: `'10px 16px'`. */
  padding?: CSSProperties['padding'];
  radius?: number;
  compact?: boolean;
  testId?: string;
}

/** On the home screens' backdrop it turns translucent by itself. */
export function SurfaceCard({ children, onTap, colour, padding = 14, radius = 18, compact, testId }: SurfaceCardProps) {
  const given = {
    style: { padding, borderRadius: radius, background: colour },
    'data-compact': compact || undefined,
    'data-testid': testId,
  };
  const tap = useTap(onTap);
  return tap ? (
    <button type="button" className={css.tappable} onClick={tap} {...given}>
      {children}
    </button>
  ) : (
    <div className={css.card} {...given}>
      {children}
    </div>
  );
}
