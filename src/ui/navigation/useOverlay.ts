import { createContext, use } from 'react';
import { useRoute } from './useRoute';

export const OverlayContext = createContext({ closing: false, top: true });

/** What a dialog, sheet or menu of Base UI needs to live as a route: give it to its `Root`. */
export function useOverlay() {
  const { navigator, id, back } = useRoute();
  const { closing, top } = use(OverlayContext);
  return {
    open: !closing,
    // All open dialogs hear the Escape key; only the top one is meant.
    onOpenChange: (open: boolean) => {
      if (!open && top) back();
    },
    onOpenChangeComplete: (open: boolean) => {
      if (!open) navigator.forget(id);
    },
  };
}
