/*
 * Gives a ref and focuses its element after mounting, or later when `takesFocus` turns true.
 */
import { useEffect, useRef, type RefObject } from 'react';

export function useFocusAtOpening<T extends HTMLElement>(takesFocus = false): RefObject<T | null> {
  const element = useRef<T>(null);
  useEffect(() => {
    if (takesFocus) element.current?.focus();
  }, [takesFocus]);
  return element;
}
