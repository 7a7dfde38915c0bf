/*
 * Wraps its children in a scrolling area and calls `onRefresh` after a long enough pull or a press
 * of its button. Touch listeners, attached once, follow the finger and write the distance straight
 * into the button's style. On release they go through `refresh`, a ref renewed after each drawing,
 * so they reach the current `onRefresh` and `loading` although they were made at the first one.
 */
import { RefreshCw } from 'lucide';
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { AppIcon } from '../icons/AppIcon';
import css from './PullToRefresh.module.css';

export interface PullToRefreshProps {
  onRefresh: () => Promise<unknown>;
  children: ReactNode;
  className?: string;
}

/**
 * Measured after halving: the finger travels 128 px to reach this, and 192 px to reach `farthest`.
 */
const enough = 64;
const farthest = 96;

/** A scrolling area that loads again when it is pulled down from its top; by keyboard, with its first button. */
export function PullToRefresh({ onRefresh, children, className = '' }: PullToRefreshProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const mark = useRef<HTMLButtonElement>(null);
  const [loading, setLoading] = useState(false);
  const refresh = useRef<() => void>(() => {});
  useEffect(() => {
    refresh.current = () => {
      // One load at a time: a pull or press during it is dropped, not queued.
      if (loading) return;
      setLoading(true);
      void onRefresh()
        .catch(() => {}) // the screen tells its own failures
        .finally(() => setLoading(false));
    };
  });

  // Drawn by hand: a state would draw the whole screen again at each movement of the finger.
  useEffect(() => {
    const area = scroller.current!;
    let start: number | undefined;
    let pulled = 0;
    const show = (distance: number) => {
      pulled = distance;
      mark.current!.style.setProperty('--pulled', `${distance}px`);
      mark.current!.style.setProperty('--turn', `${distance * 4}deg`);
      mark.current!.toggleAttribute('data-pulled', distance > 0);
    };
    const begin = (event: TouchEvent) => {
      // Only a single finger that lands while the area is at its top can pull; otherwise `start`
      // is undefined and `move` leaves the touch to the browser.
      start = area.scrollTop <= 0 && event.touches.length === 1 ? event.touches[0]!.clientY : undefined;
    };
    const move = (event: TouchEvent) => {
      if (start === undefined) return;
      const distance = (event.touches[0]!.clientY - start) / 2;
      // Below 4, that is 8 px of finger, nothing moves yet. More than 4 px upwards is taken as
      // scrolling, and the pull is given up until the next touch.
      if (pulled === 0 && distance < 4) {
        if (distance < -2) start = undefined;
        return;
      }
      if (event.cancelable) event.preventDefault();
      show(Math.min(farthest, Math.max(0, distance)));
    };
    const end = () => {
      // Before `show(0)`, which resets `pulled`.
      if (pulled >= enough) refresh.current();
      start = undefined;
      show(0);
    };
    area.addEventListener('touchstart', begin, { passive: true });
    // Not passive, or `preventDefault` would be ignored and the area would scroll along with the
    // pull.
    area.addEventListener('touchmove', move, { passive: false });
    area.addEventListener('touchend', end);
    area.addEventListener('touchcancel', end);
    return () => {
      area.removeEventListener('touchstart', begin);
      area.removeEventListener('touchmove', move);
      area.removeEventListener('touchend', end);
      area.removeEventListener('touchcancel', end);
    };
  }, []);

  return (
    <div ref={scroller} className={`${css.area} ${className}`} aria-busy={loading}>
      <button
        ref={mark}
        type="button"
        className={css.mark}
        data-loading={loading || undefined}
        aria-label={loading ? 'Actualisation en cours' : 'Actualiser'}
        onClick={() => refresh.current()}
      >
        <AppIcon icon={RefreshCw} size={20} />
      </button>
      {children}
    </div>
  );
}
