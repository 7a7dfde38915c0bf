import { createElement, Fragment, useEffect, useEffectEvent, useId, useRef } from 'react';
import { useRoute } from '../navigator';

/**
 * The phone's back button closes a pop-up that is drawn by the page itself, not by the navigator. Gives what ends that at
 * once: a dialog opened by a choice in the pop-up would otherwise stand above it, and close with it.
 */
export function useBackCloses(open: boolean, close: () => void): () => void {
  const { navigator } = useRoute();
  const key = useId(); // else a second one would be taken for a double tap
  const end = useRef(() => {});
  const closed = useEffectEvent(close);
  useEffect(() => {
    if (!open) return;
    void navigator.show(createElement(Fragment, { key })).then(() => closed());
    const id = navigator.routes.value.at(-1)!.id;
    end.current = () => navigator.close(id);
    return end.current;
  }, [navigator, open, key]);
  return () => end.current();
}
