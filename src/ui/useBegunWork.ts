import { useEffect } from 'react';
import type { BegunWork } from '../data/begunWork';

/** Keeps `work`, what a screen holds and saves nowhere yet; nothing once there is none. It needs a leave guard beside it. */
export function useBegunWork(begun: BegunWork | undefined, work: object | false | undefined): void {
  const text = work && JSON.stringify(work);
  useEffect(() => {
    if (text) begun?.keepSoon(() => text);
    else begun?.forget();
  }, [begun, text]);
}
