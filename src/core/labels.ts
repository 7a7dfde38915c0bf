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

/** Whether two texts name one person, in whatever order, and with all first names or only one. */
export function isSamePerson(one: string, other: string): boolean {
  const [fewer, more] = [one, other]
    .map((name) => plainWords(name).split(' ').filter(Boolean))
    .toSorted((first, second) => first.length - second.length) as [string[], string[]];
  return fewer.length > 0 && fewer.every((word) => more.includes(word));
}

/** Whether they have at least one name in common: one that was corrected, or that changed with a marriage, has. */
export const sharesName = (one: string, other: string): boolean => {
  const names = plainWords(other).split(' ');
  return plainWords(one)
    .split(' ')
    .some((name) => name !== '' && names.includes(name));
};
