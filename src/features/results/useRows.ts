import { startTransition, useDeferredValue, useEffect, useMemo, useState } from 'react';

const inSight = 12;

/** The rows that fill the screen are drawn at once, the others when these have been seen. */
export function useRows<Row>(rows: readonly Row[]): readonly Row[] {
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    // The frame has been painted when the task that it asks for comes.
    const frame = requestAnimationFrame(() => setTimeout(() => startTransition(() => setSeen(true))));
    return () => cancelAnimationFrame(frame);
  }, []);
  const first = useMemo(() => rows.slice(0, inSight), [rows]);
  return useDeferredValue(isSeen ? rows : first);
}
