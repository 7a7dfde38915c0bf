import { useEffect } from 'react';
import { useRoute } from './navigator';

/** The keys of a computer go to `press` as long as nothing lies above the screen. */
export function useKeys(press: (event: KeyboardEvent) => void): void {
  const { navigator, id } = useRoute();
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      if (navigator.top === id && !event.ctrlKey && !event.altKey && !event.metaKey) press(event);
    };
    // Whoever clicked a button and types on means what is typed by Enter, and not that button once more: it gets no focus.
    const keepFromFocus = (event: MouseEvent) => {
      if (navigator.top !== id || !(event.target as Element).closest('button')) return;
      event.preventDefault();
      (document.activeElement as HTMLElement | null)?.blur();
    };
    addEventListener('keydown', hear);
    addEventListener('mousedown', keepFromFocus);
    return () => {
      removeEventListener('keydown', hear);
      removeEventListener('mousedown', keepFromFocus);
    };
  }, [press, navigator, id]);
}
