import { useEffect } from 'react';
import { useRoute } from '../../../ui/navigator';
import { keypadRows, type Key } from './keypad';
import type { MarksEntry } from './marksEntry';

const keys = new Map<string, Key>([
  ...keypadRows.flat().map((key) => [key, key] as const),
  [',', ',5'],
  ['.', ',5'],
  ['Backspace', 'effacer'],
]);

/** The keys of a computer do what the keypad does, Enter confirms. */
export function useKeyboard(entry: MarksEntry): void {
  const { navigator, id } = useRoute();
  useEffect(() => {
    let half = false;
    const press = (event: KeyboardEvent) => {
      const covered = navigator.top !== id;
      if (covered || !entry.view.value.ready || event.ctrlKey || event.altKey || event.metaKey) return;
      const key = keys.get(event.key);
      // The comma has brought its 5 along.
      if (key && !(half && key === '5')) entry.typing.press(key);
      half = key === ',5';
      if (event.key !== 'Enter') return;
      if (event.target instanceof HTMLButtonElement) {
        // A button is pressed. What is chosen already would only be chosen again, and the next mark replace this one.
        if (!entry.typing.text.value || !event.target.matches('[aria-current], [aria-checked=true]')) return;
        event.target.blur();
      }
      event.preventDefault();
      if (!event.repeat) entry.next(); // a key that is held passes over nobody
    };
    // Whoever clicked a button and types on means the mark by Enter, and not that button once more: it gets no focus.
    const keepFromFocus = (event: MouseEvent) => {
      if (navigator.top !== id || !(event.target as Element).closest('button')) return;
      event.preventDefault();
      (document.activeElement as HTMLElement | null)?.blur();
    };
    addEventListener('keydown', press);
    addEventListener('mousedown', keepFromFocus);
    return () => {
      removeEventListener('keydown', press);
      removeEventListener('mousedown', keepFromFocus);
    };
  }, [entry, navigator, id]);
}
