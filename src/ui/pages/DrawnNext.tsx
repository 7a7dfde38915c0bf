import type { ReactNode } from 'react';
import { useSeen } from './useSeen';

/**
 * What lies below the first sight of a long screen: it is drawn right after the rest, so that the screen opens without
 * waiting for it. The rows of a list have `useRows`.
 */
export const DrawnNext = ({ children }: { children: ReactNode }) => useSeen() && children;
