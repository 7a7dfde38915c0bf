import { useReducer } from 'react';

/**
 * For a field whose value is given from outside: tells the change, and draws the field anew. Preact puts the given value
 * back into a field only as it draws it; without this, a letter that the screen refused would stay in a field of digits.
 */
export function useControlled<T>(onChange: (value: T) => void): (value: T) => void {
  const [, drawAnew] = useReducer((times: number) => times + 1, 0);
  return (value) => {
    onChange(value);
    drawAnew();
  };
}
