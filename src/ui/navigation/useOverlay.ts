import { createContext, use, useRef, useState } from 'react';
import { useRoute } from './useRoute';

export const OverlayContext = createContext({ closing: false, top: true });

/** What a dialog, sheet or menu of Base UI needs to live as a route: give it to its `Root`. */
export function useOverlay() {
  const { navigator, id, back } = useRoute();
  const { closing, top } = use(OverlayContext);
  return {
    open: !closing,
    // The document itself never scrolls, and locking it costs a layout. What lies below is covered by a backdrop.
    modal: 'trap-focus' as const,
    // All open dialogs hear the Escape key; only the top one is meant.
    onOpenChange: (open: boolean) => {
      if (!open && top) back();
    },
    onOpenChangeComplete: (open: boolean) => {
      if (!open) navigator.forget(id);
    },
  };
}

/**
 * What takes the focus as an overlay opens, for its `Popup`: the overlay itself, unless a field `takesFocus`. With any other
 * one the phone's keyboard would come up over half of what is to be read or chosen.
 * Base UI's own choice looks at the style of everything in it, and one that comes up by itself would show its first
 * answer as chosen. The focus goes back to where it was before: a field that takes it at once would hide that from Base UI.
 */
export function useFirstFocus() {
  const popup = useRef<HTMLDivElement>(null);
  const [opener] = useState(() => document.activeElement as HTMLElement | null);
  // What was opened since keeps its focus. Where the opener has gone, `Layer` finds what took its place.
  const finalFocus = () => {
    const focused = document.activeElement;
    const isFree = !focused || focused === document.body || focused.closest('[role=dialog]')?.contains(popup.current);
    // Given the page itself, Base UI would take the first button in it: « Retour ».
    return isFree && opener?.isConnected && opener !== document.body ? opener : false;
  };
  return { ref: popup, initialFocus: popup, finalFocus };
}
