import type { ReactNode, Ref } from 'react';
import { PullToRefresh } from '../lists/PullToRefresh';
import css from './Page.module.css';

export interface PageProps {
  /** Stays at the top, such as a `PageHeader`. */
  header?: ReactNode;
  children: ReactNode;
  /** Stays at the bottom: buttons, a bar of tabs. */
  footer?: ReactNode;
  /** In place of the colour that lies behind all screens. */
  background?: string;
  /** The content is loaded again when it is pulled down. */
  onRefresh?: () => Promise<unknown>;
  /** Names what is shown where that changes: each content begins at its top. */
  contentKey?: string;
  /** What scrolls, for a page that cannot be pulled down. */
  scroller?: Ref<HTMLDivElement>;
}

/** A whole screen: only its content scrolls. */
export const Page = ({ header, children, footer, background, onRefresh, contentKey, scroller }: PageProps) => (
  <main className={css.page} style={{ background }}>
    {header}
    {onRefresh ? (
      <PullToRefresh key={contentKey} className={css.scroller} onRefresh={onRefresh}>
        <div className={css.content}>{children}</div>
      </PullToRefresh>
    ) : (
      <div key={contentKey} ref={scroller} className={css.scroller}>
        <div className={css.content}>{children}</div>
      </div>
    )}
    {footer}
  </main>
);
