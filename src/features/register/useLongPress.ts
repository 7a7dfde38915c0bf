import { useEffect, useRef, type MouseEvent, type PointerEvent } from 'react';

const holdFor = 500;

/**
 * For what holds many buttons: a finger that stays on one opens its context menu, as the menu key does. Some browsers do
 * so by themselves and some do not; either way it happens once, and no tap follows.
 */
export function useLongPress() {
  const press = useRef({ timer: 0, held: false });
  const end = () => clearTimeout(press.current.timer);
  useEffect(() => end, []);
  return {
    onPointerDown({ target, pointerType, clientX }: PointerEvent) {
      end();
      press.current.held = false;
      if (pointerType !== 'touch') return;
      const open = () =>
        target.dispatchEvent(new window.MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX }));
      press.current.timer = window.setTimeout(open, holdFor);
    },
    onPointerUp: end,
    onPointerCancel: end, // the finger began to scroll
    onContextMenuCapture(event: MouseEvent) {
      end();
      const again = press.current.held && (event.nativeEvent as { pointerType?: string }).pointerType === 'touch';
      press.current.held = true;
      if (!again) return;
      event.preventDefault();
      event.stopPropagation();
    },
    onClickCapture(event: MouseEvent) {
      if (press.current.held && event.detail > 0) event.stopPropagation();
    },
  };
}
