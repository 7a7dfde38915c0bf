/*
 * Keeps a long list cheap by drawing a window of rows inside a box as high as the whole list.
 * After the first layout it finds the scrolling ancestor and how far down in it the list begins;
 * the virtualizer needs both to choose rows.
 */
import { useVirtualizer } from '@tanstack/react-virtual';
import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { scrollerOf } from './scrollerOf';
import css from './WindowedList.module.css';

export interface WindowedListProps<T> {
  items: readonly T[];
  keyOf: (item: T) => string;
  /** About how high a row is; each is measured once it is drawn. */
  rowHeight: number;
  children: (item: T, index: number) => ReactNode;
  gap?: number;
  label?: string;
}

/** Draws only the rows in sight of the nearest scrolling ancestor. */
export function WindowedList<T>({ items, keyOf, rowHeight, children, gap, label }: WindowedListProps<T>) {
  const list = useRef<HTMLDivElement>(null);
  // Null during the first render, since the ancestor can be found only once the list is in the
  // document.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [above, setAbove] = useState(0);
  useLayoutEffect(() => {
    const found = scrollerOf(list.current!);
    setScroller(found);
    const measure = () => {
      if (!list.current) return;
      // Adding `scrollTop` makes the distance independent of scrolling: a list top at 300, a
      // scroller top at 100 and 50 scrolled give 250.
      setAbove(list.current.getBoundingClientRect().top - found.getBoundingClientRect().top + found.scrollTop);
    };
    measure();
    // Content above the list may change height; when that resizes the parent, the distance is
    // measured again.
    const observer = new ResizeObserver(measure);
    observer.observe(list.current!.parentElement!);
    return () => observer.disconnect();
  }, []);
  // oxlint-disable-next-line react/incompatible-library -- its functions are used here only, never handed on
  const rows = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller,
    getItemKey: (index) => keyOf(items[index]!),
    estimateSize: () => rowHeight,
    scrollMargin: above,
    overscan: 4,
    gap,
  });
  // `row.start` includes the scroll margin, so `above` is taken off: with 250 above, the first row
  // starts at 250 and is shifted by 0.
  return (
    <div ref={list} role="list" aria-label={label} className={css.list} style={{ height: rows.getTotalSize() }}>
      {rows.getVirtualItems().map((row) => (
        <div
          key={row.key}
          ref={rows.measureElement}
          role="listitem"
          aria-posinset={row.index + 1}
          aria-setsize={items.length}
          data-index={row.index}
          className={css.row}
          style={{ translate: `0 ${row.start - above}px` }}
        >
          {children(items[row.index]!, row.index)}
        </div>
      ))}
    </div>
  );
}
