import type { ReactNode } from 'react';
import css from './HeaderActions.module.css';

/** Two buttons beside a long title. */
export const HeaderActions = ({ children }: { children: ReactNode }) => <div className={css.actions}>{children}</div>;
