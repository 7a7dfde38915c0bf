import { useDeferredValue, useMemo } from 'react';
import { useSeen } from '../pages/useSeen';

/** The rows of a list that may be long: those that fill the screen at once, the others when these have been seen. */
export function useRows<Row>(rows: readonly Row[], inSight = 12): readonly Row[] {
  const isSeen = useSeen();
  const first = useMemo(() => rows.slice(0, inSight), [rows, inSight]);
  return useDeferredValue(isSeen ? rows : first);
}
