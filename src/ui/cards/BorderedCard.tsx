/*
 * Wraps its children in a div styled by the stylesheet's card class.
 */
import type { ReactNode } from 'react';
import css from './BorderedCard.module.css';

export const BorderedCard = ({ children }: { children: ReactNode }) => <div className={css.card}>{children}</div>;
