/*
 * Shows a count in a badge: 99 stays 99, while 100 and more become "99+".
 */
import css from './CountBadge.module.css';

export const CountBadge = ({ count }: { count: number }) => (
  <span className={css.badge}>{count < 100 ? count : '99+'}</span>
);
