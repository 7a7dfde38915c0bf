import { useRef, type MouseEvent, type PointerEvent } from 'react';
import { useApp } from '../../../app';

/**
 * Reacts as soon as the finger comes down, and lets it feel so: the next finger is often there before the first has left,
 * and a click would mix up their order. `press` is told whether the finger came anew: two touches right after each other are
 * one finger on a cheap screen.
 */
export function usePress(press: (anew: boolean) => void) {
  const { device } = useApp().platform;
  const last = useRef(-Infinity);
  return {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0) return;
      const anew = event.timeStamp - last.current >= trembling;
      last.current = event.timeStamp;
      device.tick();
      press(anew);
    },
    /** Without a pointer: from a keyboard, or from a screen reader, which may pretend to have one. */
    onClick(event: MouseEvent) {
      if (event.detail === 0 && event.timeStamp - last.current > 100) press(true);
    },
  };
}

const trembling = 200;
