/*
 * Draws a section around its children, with a heading only where a title is given.
 */
import type { ReactNode } from 'react';
import css from './Card.module.css';

interface CardProps {
  title?: string;
  children: ReactNode;
}

export const Card = ({ title, children }: CardProps) => (
  <section className={css.card}>
    {title && <h2 className={css.title}>{title}</h2>}
    {children}
  </section>
);
