import type { ReactNode } from 'react';
import css from './HomeCard.module.css';

export interface HomeCardProps {
  children: ReactNode;
  onTap?: () => void;
  background?: string;
  testId?: string;
}

/** The translucent card of the welcome screen. */
export function HomeCard({ children, onTap, background, testId }: HomeCardProps) {
  const style = { background };
  return onTap ? (
    <button type="button" className={css.tappable} style={style} onClick={onTap} data-testid={testId}>
      {children}
    </button>
  ) : (
    <div className={css.card} style={style} data-testid={testId}>
      {children}
    </div>
  );
}
