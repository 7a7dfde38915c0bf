import type { Cells } from './lines';

/** A pupil's surname and first names; the second is empty where a line holds one name only. */
export function namesOf({
  nom,
  prenoms,
  nom_et_prenoms,
  prenoms_et_nom,
  suite_du_nom,
}: Cells): readonly [string, string] {
  const [surname, firstNames] = [tidy(nom ?? nom_et_prenoms), tidy(prenoms)];
  if (surname && firstNames) return [surname, firstNames];
  const names = prenoms_et_nom ? splitName(tidy(prenoms_et_nom), true) : splitName(surname || firstNames);
  return names[1] ? names : [names[0], tidy(suite_du_nom)];
}

/** Lists that were pasted from a letter have their numbers in the names: `1. KOUASSI`. */
const tidy = ([name = '']: readonly (string | number)[] = []): string =>
  String(name)
    .replace(/^\d+[\s.)°/–-]*/, '')
    .replace(/[\s,;/]+$/, '');

/** The surname stands in capitals, at the start or at the end; else it is the first word, or the last of a reversed list. */
function splitName(name: string, isReversed = false): readonly [string, string] {
  const [before = '', after] = name.split(/\s*[,;/]\s*/);
  if (before && after) return [before, after];
  const words = name.split(' ');
  const join = (from: number, to?: number) => words.slice(from, to).join(' ');
  const [first, last] = [words.findIndex(isFirstName), words.findLastIndex(isFirstName)];
  if (first > 0) return [join(0, first), join(first)];
  const end = first === 0 && last < words.length - 1 ? last + 1 : isReversed ? words.length - 1 : 0;
  if (end > 0) return [join(end), join(0, end)];
  // « GOORÉ BI », « DE SOUZA » and « N' GUESSAN » are one surname.
  const length = /^\S+ bi\b|^(de|[dmn]') /i.test(name) ? 2 : 1;
  return [join(0, length), join(length)];
}

/** An initial is one too. */
const isFirstName = (word: string): boolean => word !== word.toUpperCase() || /^\p{L}\.?$/u.test(word);
