import { useRef, type MouseEvent, type PointerEvent } from 'react';
import { useApp } from '../../../app';

/**
 * Reacts as soon as the finger comes down, and lets it feel so: the next finger is often there before the first has left,
 * and a click would mix up their order. What `press` answers takes the key back where the finger turns out to scroll, or to
 * leave the page.
 */
export function usePress(press: () => (() => void) | void) {
  const { device } = useApp().platform;
  const last = useRef(-Infinity);
  const touch = useRef<{ at: PointerEvent; takeBack: () => void } | undefined>(undefined);
  const takeBack = ({ pointerId }: PointerEvent) => {
    if (touch.current?.at.pointerId !== pointerId) return;
    touch.current.takeBack();
    touch.current = undefined;
  };
  return {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0) return;
      last.current = event.timeStamp;
      device.tick();
      const answer = press();
      touch.current = answer ? { at: event, takeBack: answer } : undefined;
    },
    onPointerMove(event: PointerEvent) {
      const from = touch.current?.at;
      if (from && Math.hypot(event.clientX - from.clientX, event.clientY - from.clientY) > slip) takeBack(event);
    },
    onPointerUp: () => void (touch.current = undefined), // a mouse stays over the key
    onPointerCancel: takeBack,
    /** Without a pointer: from a keyboard, or from a screen reader, which may pretend to have one. */
    onClick(event: MouseEvent) {
      if (event.detail === 0 && event.timeStamp - last.current > 100) press();
    },
  };
}

/** How far a thumb that types rolls at most, in px. */
const slip = 24;
