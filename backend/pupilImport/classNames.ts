import { normaliseSearchText } from '../../src/core/searchText';

export interface NamedClass {
  /** `cm1` */
  readonly level: string;
  /** `a` in CM1 A; nothing where the level has one class. */
  readonly letter: string;
}

/** The first class named in a text, in whatever way: `CM1 A`, `Classe : C.M.1/A`, `Cours moyen 1ère année`, `Petite section`. */
export function classIn(text: string): NamedClass | undefined {
  const words = normaliseSearchText(text.toLowerCase().replaceAll('à', ' '))
    .replace(/[^a-z0-9]+/g, ' ')
    .replace(/\bcours ([pem])[a-z]+/, 'c$1')
    .replace(/\b([pmg])[a-z]+ section\b/, '$1s');
  const [, level, letter = ''] =
    /\b(c ?[pem] ?[12])(?:(?: ?(?:ere?|e|eme) annee)? ?([a-z]|\d))?\b/.exec(words) ??
    /\b(c ?[pem] ?[12]) ?(?:ere?|e|eme)\b/.exec(words) ??
    // « GS Cocody » is a « groupe scolaire ».
    /^(?:.*\b(?:classe|section|liste) )?([pmg]s)(?: ([a-z]|\d))?(?: \d+)*$/.exec(words) ??
    [];
  return level ? { level: level.replaceAll(' ', ''), letter } : undefined;
}

/** The same as a class is called: `CM1 A`. */
export function classNameIn(text: string): string | undefined {
  const found = classIn(text);
  return found && `${found.level} ${found.letter}`.trim().toUpperCase();
}
