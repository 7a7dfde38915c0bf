/*
 * Lays out a header from the brand tile, a greeting and a row of buttons, in which search stands
 * before the `actions` of the caller. It keeps no state and hands a tap on search to `onSearch`.
 */
import { Search } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { BrandTile } from '../icons/BrandTile';
import css from './HomeHeaderBar.module.css';

export interface HomeHeaderBarProps {
  greeting: ReactNode;
  /**
   * Its answer is typed `unknown`, so a function that returns something, even a promise, can be
   * given as it is.
   */
  onSearch: () => unknown;
  /** The bell and the menu button. */
  actions: ReactNode;
}

export const HomeHeaderBar = ({ greeting, onSearch, actions }: HomeHeaderBarProps) => (
  <header className={css.bar}>
    <BrandTile />
    <div className={css.greeting}>{greeting}</div>
    <span className={css.line} />
    <div className={css.actions}>
      <IconButton icon={Search} size={20} label="Rechercher" testId="bouton_recherche" onTap={onSearch} />
      {actions}
    </div>
  </header>
);
