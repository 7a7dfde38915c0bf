import { useEffect, useState } from 'react';
import { afterPaint } from './afterPaint';

/** Whether the component has been painted once: what lies below the first sight of a screen waits for it. */
export function useSeen(): boolean {
  const [isSeen, setSeen] = useState(false);
  useEffect(() => afterPaint(() => setSeen(true)), []);
  return isSeen;
}
