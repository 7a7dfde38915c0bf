import { useEffect, useLayoutEffect, useRef, type ReactNode } from 'react';
import { focusOn } from '../navigation/focusPlace';
import css from './SwipedPages.module.css';

export interface SwipedPagesProps {
  pages: readonly { key: string; content: ReactNode }[];
  /** Tabs above usually choose it. */
  index: number;
  /** Told during a swipe, as soon as another page is the nearest. */
  onIndexChange: (index: number) => void;
  /** As high as the page that is seen: the screen around them scrolls, not each page. */
  inFlow?: boolean;
}

/** Pages side by side, between which the finger swipes; each scrolls by itself, unless they are `inFlow`. */
export function SwipedPages({ pages, index, onIndexChange, inFlow }: SwipedPagesProps) {
  const strip = useRef<HTMLDivElement>(null);
  // Where it was last seen or sent: a page on the way to the chosen one is not a choice.
  const place = useRef(index);
  const sent = useRef(false);
  useLayoutEffect(() => {
    strip.current!.scrollLeft = place.current * strip.current!.clientWidth;
  }, []);
  useEffect(() => {
    if (place.current === index) return;
    place.current = index;
    sent.current = true;
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth';
    strip.current!.scrollTo({ left: index * strip.current!.clientWidth, behavior });
    // Who listens hears what has come: tabs tell it by themselves.
    if (document.activeElement?.role !== 'tab') focusOn(strip.current!.children[index]?.querySelector('h1, h2, h3'));
  }, [index]);
  const follow = () => {
    if (!strip.current) return; // it still slid as its screen closed
    const { scrollLeft, clientWidth } = strip.current;
    const nearest = Math.round(scrollLeft / clientWidth);
    if (nearest === place.current) sent.current = false;
    else if (!sent.current) onIndexChange((place.current = nearest));
  };
  return (
    <div
      ref={strip}
      className={css.strip}
      data-in-flow={inFlow || undefined}
      onScroll={follow}
      onPointerDown={() => (sent.current = false)}
    >
      {pages.map(({ key, content }, at) => (
        <div key={key} className={css.page} inert={at !== index}>
          {content}
        </div>
      ))}
    </div>
  );
}
