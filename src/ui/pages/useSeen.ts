import { startTransition, useEffect, useState } from 'react';

/** Whether the component has been painted once: what lies below the first sight of a screen waits for it. */
export function useSeen(): boolean {
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    // The frame has been painted when the task that it asks for comes.
    const frame = requestAnimationFrame(() => setTimeout(() => startTransition(() => setSeen(true))));
    return () => cancelAnimationFrame(frame);
  }, []);
  return isSeen;
}
