import { useEffect, useEffectEvent } from 'react';
import { useRoute } from '../navigator';

/** The phone's back button closes a pop-up that is drawn by the page itself, not by the navigator. */
export function useBackCloses(open: boolean, close: () => void): void {
  const { navigator } = useRoute();
  const closed = useEffectEvent(close);
  useEffect(() => {
    if (!open) return;
    void navigator.show(null).then(() => closed());
    const id = navigator.routes.value.at(-1)!.id;
    return () => navigator.close(id);
  }, [navigator, open]);
}
