import type { ReactNode } from 'react';
import css from './PageFoot.module.css';

/** The main buttons of a screen, at the foot of its `Page` and as wide as its content. */
export const PageFoot = ({ children }: { children: ReactNode }) => <div className={css.foot}>{children}</div>;
