import { removeAccents } from './searchText';

/** A name as it is compared: without case, accents, hyphens or doubled blanks. */
export const normaliseLabelKey = (name: string): string =>
  removeAccents(name.toLowerCase())
    .replace(/[\s\-_]+/g, ' ')
    .trim();
