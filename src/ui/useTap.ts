import { useRef } from 'react';

export type Tap = () => unknown;

/** A tap does nothing while the work of the one before is under way: nothing is opened, saved or sent twice. */
export function useTap(onTap: Tap | undefined): (() => void) | undefined {
  const busy = useRef(false);
  if (!onTap) return undefined;
  return () => {
    if (busy.current) return;
    const work = onTap();
    if (!(work instanceof Promise)) return;
    busy.current = true;
    void work.finally(() => (busy.current = false));
  };
}
