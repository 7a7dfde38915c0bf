import { useMemo } from 'react';
import { useKeys } from '../../../ui/useKeys';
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
  useKeys(
    useMemo(() => {
      let half = false;
      return (event) => {
        if (!entry.view.value.ready) return;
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
    }, [entry]),
  );
}
