import { createContext, use, type ReactNode } from 'react';
import css from './HomeScope.module.css';

const HomeScopeContext = createContext(false);

/** Marks the decorated backdrop of the home screens: cards turn translucent, the back button becomes glass. */
export const HomeScope = ({ children }: { children: ReactNode }) => (
  <HomeScopeContext value={true}>
    <div className={css.scope}>{children}</div>
  </HomeScopeContext>
);

export const useHomeScope = () => use(HomeScopeContext);
