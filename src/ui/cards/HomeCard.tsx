/*
 * Draws its children in a button when there is something to tap, otherwise in a div with the same
 * background and test id.
 */
import type { ReactNode } from 'react';
import { useTap, type Tap } from '../useTap';
import css from './HomeCard.module.css';

export interface HomeCardProps {
  children: ReactNode;
  onTap?: Tap;
  background?: string;
  testId?: string;
}

/** The translucent card of the welcome screen. */
export function HomeCard({ children, onTap, background, testId }: HomeCardProps) {
  const style = { background };
  // Called before the branch, since a hook must run at each render; its result decides the
  // element.
  const tap = useTap(onTap);
  return tap ? (
    <button type="button" className={css.tappable} style={style} onClick={tap} data-testid={testId}>
      {children}
    </button>
  ) : (
    <div className={css.card} style={style} data-testid={testId}>
      {children}
    </div>
  );
}
