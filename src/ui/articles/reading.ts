import { listIn } from '../../data/json';
import { frenchSpaces } from '../texts/frenchSpaces';

/** A text that says something, without the blanks around it, as French sets it. */
export const textIn = (value: unknown): string | undefined =>
  (typeof value === 'string' && frenchSpaces(value.trim())) || undefined;

export const textsIn = (value: unknown): string[] => listIn(value).flatMap((item) => textIn(item) ?? []);
