import { useRef } from 'react';
import { AppError } from '../core/errors';
import { networkErrorMessage } from '../core/failureMessages';
import { useRoute } from './navigation/useRoute';

export type Tap = () => unknown;

/**
 * A tap does nothing while the work of the one before is under way: nothing is opened, saved or sent twice. A failure
 * that the screen does not handle itself is told.
 */
export function useTap(onTap: Tap | undefined): (() => void) | undefined {
  const busy = useRef(false);
  const { showTimedMessage } = useRoute();
  if (!onTap) return undefined;
  const fail = (failure: unknown) => {
    if (!(failure instanceof AppError)) console.warn(failure);
    showTimedMessage(networkErrorMessage(failure));
  };
  return () => {
    if (busy.current) return;
    try {
      const work = onTap();
      if (!(work instanceof Promise)) return;
      busy.current = true;
      void work.catch(fail).finally(() => (busy.current = false));
    } catch (failure) {
      fail(failure);
    }
  };
}
