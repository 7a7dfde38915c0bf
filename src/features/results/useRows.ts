import { useDeferredValue } from 'react';

const inSight = 12;

/** The rows that fill the screen are drawn at once, the others right after they are seen. */
export const useRows = <Row>(rows: readonly Row[]): readonly Row[] => useDeferredValue(rows, rows.slice(0, inSight));
