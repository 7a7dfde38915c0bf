import { createContext, type ReactNode } from 'react';

/** Shows something in a line of its own below the header of a `Page`, or nothing. */
export const HeaderLineContext = createContext<((line: ReactNode) => void) | undefined>(undefined);
