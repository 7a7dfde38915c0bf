import { useEffect, useState } from 'react';
import type { Notifier } from '../../core/notifier';
import { useNotifier } from '../useNotifier';

/** What a service reads once for all screens. */
interface Ensured<T> {
  readonly state: Notifier<T | undefined>;
  ensureLoaded(): Promise<void>;
}

/** `ready` once it was looked for, whether there is any or not. */
export function useEnsured<T>(service: Ensured<T>): { state: T | undefined; ready: boolean } {
  const state = useNotifier(service.state);
  const [tried, setTried] = useState(false);
  useEffect(() => {
    void service.ensureLoaded().then(() => setTried(true));
  }, [service]);
  return { state, ready: tried || !!state };
}
