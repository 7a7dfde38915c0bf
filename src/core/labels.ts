import { removeAccents } from './searchText';

/** A name as it is compared: without case, accents, hyphens or doubled blanks. */
export const normaliseLabelKey = (name: string): string =>
  removeAccents(name.toLowerCase())
    .replace(/[\s\-_]+/g, ' ')
    .trim();

/** Words alone, without case, accents and signs: `L’île — révision` gives `l ile revision`. */
export const plainWords = (text: string): string =>
  removeAccents(text.toLowerCase())
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
