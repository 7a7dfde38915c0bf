import { Dialog } from '@base-ui/react/dialog';
import { useRef, type PointerEvent, type ReactNode } from 'react';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal, useRoute } from './navigation/useRoute';
import css from './SideMenu.module.css';

/**
 * A panel from the left edge, shown by `navigator.show`. A swipe to the left closes it. It is made of a dialog: Base UI's
 * own drawer measures the whole page twice before it is seen.
 */
export const SideMenu = ({ label, children }: { label: string; children: ReactNode }) => (
  <Dialog.Root {...useOverlay()}>
    <Dialog.Portal container={usePortal()}>
      <Dialog.Backdrop className={css.backdrop!} />
      <Dialog.Popup className={css.menu!} aria-label={label} {...useFirstFocus()} {...useSwipeAway()}>
        <div className={css.content}>{children}</div>
      </Dialog.Popup>
    </Dialog.Portal>
  </Dialog.Root>
);

/** The panel follows a finger to the left, and closes where it was moved far enough. */
function useSwipeAway() {
  const { back } = useRoute();
  const start = useRef<number>(undefined);
  const moved = (event: PointerEvent) => Math.min(0, event.clientX - (start.current ?? event.clientX));
  const moveTo = ({ currentTarget }: PointerEvent<HTMLElement>, left: number) => {
    currentTarget.style.translate = left ? `${left}px` : '';
    currentTarget.toggleAttribute('data-swiping', left !== 0);
  };
  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      start.current = event.pointerType === 'touch' ? event.clientX : undefined;
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      const left = moved(event);
      if (left < -8) moveTo(event, left); // less is a tap that trembles
    },
    onPointerUp: (event: PointerEvent<HTMLElement>) => {
      const left = moved(event);
      start.current = undefined;
      moveTo(event, 0);
      if (left < -80) back();
    },
    // The finger scrolls instead.
    onPointerCancel: (event: PointerEvent<HTMLElement>) => {
      start.current = undefined;
      moveTo(event, 0);
    },
  };
}
