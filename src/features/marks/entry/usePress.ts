import { useRef, type MouseEvent, type PointerEvent } from 'react';
import { useApp } from '../../../app';

/**
 * Reacts as soon as the finger comes down, and lets it feel so: the next finger is often there before the first has left,
 * and a click would mix up their order. `apart`: milliseconds within which a second touch is the same finger trembling.
 */
export function usePress(press: () => void, apart = 0) {
  const { device } = useApp().platform;
  const last = useRef(-Infinity);
  return {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0 || event.timeStamp - last.current < apart) return;
      last.current = event.timeStamp;
      device.tick();
      press();
    },
    /** Without a pointer: from a keyboard, or from a screen reader, which may pretend to have one. */
    onClick(event: MouseEvent) {
      if (event.detail === 0 && event.timeStamp - last.current > 100) press();
    },
  };
}
