import { useState } from 'react';

/**
 * For a field that stores its value at every keystroke. What is typed stays as it stands while it means that value:
 * « 6, » on the way to « 6,25 », or a blank before the next word.
 */
export function useTyped<T>(value: T, read: (text: string) => T, write: (value: T) => string) {
  const [typed, setTyped] = useState<string>();
  const text = typed !== undefined && read(typed) === value ? typed : write(value);
  return { text, setTyped, onLeave: () => setTyped(undefined) };
}
