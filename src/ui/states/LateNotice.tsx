import { useEffect, useRef, type ReactNode } from 'react';
import { useRoute } from '../navigation/useRoute';
import css from './LateNotice.module.css';

/**
 * At the top of a `Page`: a notice that may come late, because the network is silent. It then
 * comes above what is in sight, so that nothing moves under the finger. Whoever has just pulled the page down sees it.
 */
export function LateNotice({ children }: { children: ReactNode }) {
  const { navigator, id } = useRoute();
  const box = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const notice = box.current!;
    const scroller = notice.closest<HTMLElement>('[aria-busy]');
    let observer: ResizeObserver | undefined;
    const stop = navigator.phone.clock.after(400, () => {
      let top = contentTop(notice);
      observer = new ResizeObserver(() => {
        const moved = contentTop(notice) - top;
        top += moved;
        // Further down the browser holds the content by itself.
        const isAtTop = navigator.top === id && scroller?.scrollTop === 0 && scroller.ariaBusy !== 'true';
        if (moved > 0 && isAtTop) scroller.scrollTop = moved;
      });
      observer.observe(notice);
    });
    return () => {
      stop();
      observer?.disconnect();
    };
  }, [navigator, id]);
  return (
    <div ref={box} className={css.notice}>
      {children}
    </div>
  );
}

const contentTop = ({ nextElementSibling: next }: HTMLElement): number =>
  next instanceof HTMLElement ? next.offsetTop : 0;
