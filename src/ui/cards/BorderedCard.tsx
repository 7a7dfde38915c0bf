import type { CSSProperties, ReactNode } from 'react';
import css from './BorderedCard.module.css';

export const BorderedCard = ({
  children,
  padding = 14,
}: {
  children: ReactNode;
  padding?: CSSProperties['padding'];
}) => (
  <div className={css.card} style={{ padding }}>
    {children}
  </div>
);
