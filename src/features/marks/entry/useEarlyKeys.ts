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
    const beginTap = () => {
      stop();
      isDouble = true;
      stop = clock.after(doubleTap, () => (isDouble = false));
    };
    const handOn = ({ target, clientX: x, clientY: y }: PointerEvent) => {
      const keys = keypad.current;
      if (!keys || keys.contains(target as Node)) return;
      const key = [...keys.children].find((each) => {
        const { left, right, top, bottom } = each.getBoundingClientRect();
        return x > left && x < right && y > top && y < bottom;
      });
      // What lies above the keys has its own touches.
      const touched = key && document.elementsFromPoint(x, y).find((each) => !each.hasAttribute('data-shield'));
      if (!touched || !(touched.contains(keys) || keys.contains(touched))) beginTap();
      else if (!isDouble) key.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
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
