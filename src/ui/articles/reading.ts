import { listIn } from '../../data/json';

/** A text that says something, without the blanks around it. */
export const textIn = (value: unknown): string | undefined => (typeof value === 'string' && value.trim()) || undefined;

export const textsIn = (value: unknown): string[] => listIn(value).flatMap((item) => textIn(item) ?? []);
