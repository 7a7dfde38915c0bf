import { useState, type ReactNode, type Ref } from 'react';
import { PullToRefresh } from '../lists/PullToRefresh';
import { HeaderLineContext } from './headerLine';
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
export function Page({ header, children, footer, background, onRefresh, contentKey, scroller }: PageProps) {
  const [line, setLine] = useState<ReactNode>(null);
  return (
    <main className={css.page} style={{ background }}>
      <HeaderLineContext value={setLine}>{header}</HeaderLineContext>
      {line}
      {onRefresh ? (
        <PullToRefresh key={contentKey} className={css.scroller} onRefresh={onRefresh}>
          <div className={css.content}>{children}</div>
        </PullToRefresh>
      ) : (
        <div key={contentKey} ref={scroller} className={css.scroller} aria-busy={false}>
          <div className={css.content}>{children}</div>
        </div>
      )}
      {footer}
    </main>
  );
}
