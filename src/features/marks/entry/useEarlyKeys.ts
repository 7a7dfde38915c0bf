import { useEffect, type RefObject } from 'react';
import { useApp } from '../../../app';

/**
 * For a moment after something has come up, touches do nothing: the second one of a double tap was meant for what lay there
 * before. Of a mark typed at once only the end would be left, 4 instead of 14. So the keys take what falls on them as soon
 * as it cannot be a double tap any more.
 */
export function useEarlyKeys(keypad: RefObject<HTMLElement | null>): void {
  const { clock } = useApp().platform;
  useEffect(() => {
    let stop = () => {};
    let isDouble = false;
    /** A touch on the keys was taken for a double tap: what follows at once may be the rest of a mark. */
    let isLost = false;
    const beginTap = () => {
      stop();
      isDouble = true;
      stop = clock.after(doubleTap, () => (isDouble = isLost = false));
    };
    const handOn = (event: PointerEvent) => {
      const { target, clientX: x, clientY: y } = event;
      const keys = keypad.current;
      const isOwn = keys?.contains(target as Node);
      if (!keys || (isOwn && !isLost)) return;
      const key = [...keys.children].find((each) => {
        const { left, right, top, bottom } = each.getBoundingClientRect();
        return x > left && x < right && y > top && y < bottom;
      });
      // What lies above the keys has its own touches.
      const touched = key && document.elementsFromPoint(x, y).find((each) => !each.hasAttribute('data-shield'));
      if (!touched || !(touched.contains(keys) || keys.contains(touched))) return beginTap();
      if (!isDouble)
        return void key.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, clientX: x, clientY: y }));
      event.stopPropagation();
      isLost = true;
      beginTap();
    };
    beginTap();
    document.addEventListener('pointerdown', handOn, true);
    return () => {
      stop();
      document.removeEventListener('pointerdown', handOn, true);
    };
  }, [clock, keypad]);
}

const doubleTap = 300;
