import { useCallback, useEffect, useState } from 'react';
import type { KeptContent } from './training';

interface Shown<T> {
  readonly value?: T | undefined;
  /** The backend is out of reach. */
  readonly fromCopy: boolean;
  readonly failure?: unknown;
}

/**
 * The phone's copy is there at once, the backend's answer follows and counts, a refusal too: a weak network keeps nobody
 * waiting. `content` stays the same for a whole screen.
 */
export function useKeptContent<T>(content: KeptContent<T>) {
  const [shown, setShown] = useState<Shown<T>>(() => ({ value: content.copy(), fromCopy: false }));
  const load = useCallback(
    () => content.load().then(setShown, (failure: unknown) => setShown({ fromCopy: false, failure })),
    [content],
  );
  useEffect(() => void load(), [load]);
  const retry = () => {
    setShown({ fromCopy: false });
    return load();
  };
  /** What is shown stays meanwhile, and also where it fails. */
  const refresh = () => content.load().then(setShown, () => {});
  /** What the phone has learnt since. */
  const reread = () => setShown((before) => ({ ...before, value: content.copy() ?? before.value }));
  return { ...shown, retry, refresh, reread };
}
