import { useEffect, useMemo, useState } from 'react';
import { afterPaint } from '../pages/afterPaint';

/**
 * The rows of a list that may be long: those that fill the screen at once, the others when these have been seen, a part
 * after each frame, so that a tap or a scroll in between is not kept waiting.
 */
export function useRows<Row>(rows: readonly Row[], inSight = 12): readonly Row[] {
  const [drawn, setDrawn] = useState(inSight);
  const count = Math.max(drawn, inSight);
  const isWhole = count >= rows.length;
  useEffect(() => (isWhole ? undefined : afterPaint(() => setDrawn(Math.ceil(count * 1.5)))), [count, isWhole]);
  return useMemo(() => (isWhole ? rows : rows.slice(0, count)), [rows, count, isWhole]);
}
