/*
 * Wraps its children in a div carrying the gallery's row class, so examples share one layout.
 */
import type { ReactNode } from 'react';
import css from './gallery.module.css';

export const Row = ({ children }: { children: ReactNode }) => <div className={css.row}>{children}</div>;
