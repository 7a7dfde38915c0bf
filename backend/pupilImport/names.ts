import { normaliseSearchText } from '../../src/core/searchText';
import { classIn } from './classNames';
import { contactIn } from './contents';
import type { Cells } from './lines';
import type { Cell } from './workbook';

/** A pupil's surname and first names; the second is empty where a line holds one name only. */
export function namesOf({
  nom,
  prenoms,
  nom_et_prenoms,
  prenoms_et_nom,
  suite_du_nom,
}: Cells): readonly [string, string] {
  const [surname, firstNames] = [written(nom ?? nom_et_prenoms).replace(lostAtStart, "$1'"), written(prenoms)];
  if (surname && firstNames) return [surname, firstNames];
  const names = prenoms_et_nom ? splitName(written(prenoms_et_nom), true) : splitName(surname || firstNames);
  return names[1] ? names : [names[0], written(suite_du_nom)];
}

const written = (cells: readonly NonNullable<Cell>[] = []): string => tidyName(cells.join(' '));

/** Whether somebody may be called so: a title has words, numbers or signs that no name has. */
export const isName = (cell: Cell): boolean =>
  typeof cell === 'string' &&
  /^\p{L}[\p{L}\p{M}\s'.,-]{1,60}$/u.test(tidyName(cell)) &&
  !/\d$/.test(contactIn(cell).name) &&
  !/\b(des|du|les|et|au|aux|par|pour|sur|dont)\b/.test(normaliseSearchText(cell)) &&
  !classIn(cell);

/**
 * What lists put around a name goes: its number (`1. KOUASSI`, `KOUASSI Aya 1`), a telephone number, the mark of who repeats
 * (`(R)`, `- redoublante`).
 */
const tidyName = (text: string): string =>
  contactIn(text)
    .name.replace(/^(n\s?°\s?)?\d+[\s.)°/–-]*/i, '')
    .replace(/\([^()]*\)?[\s,;/]*$/, '')
    .replace(/[\s,;/–-]+(redoublante?|nouveau|nouvelle)$/i, '')
    .replace(/[\s,;:/–-]+(\d{1,3})?$/, '')
    .replace(/\s[–-]\s/g, ', ')
    .replace(elision, "$1'")
    .replace(/\S+/g, inCapitals);

/**
 * `N' GUESSAN`, `N?GUESSAN` and `N.GUESSAN` are all N'GUESSAN, and so is `N GUESSAN`. Before other words than these a lone N
 * may be an initial: `KOUASSI N JEAN`.
 */
const elision = new RegExp(
  `(?<![\\p{L}'])([dmn])(?:\\s?['’‘\`´?\\uFFFD]+\\s?(?=\\p{L})|(?<=n)[\\s,.-](?=${[
    'guess|goran|ghor|gatt|gott|gb|doua|doub|doum|dohi|depo|drama|drin|diaye|djom|djor|zue|zeb|takp|tamon|taye|tch|krou|krum',
    '(?:cho|da|dah|dri|go|gou|sou|zi)(?!\\p{L})',
  ].join('|')}))`,
  'giu',
);
/** No surname is a single letter: `N NAN AYA` is N'NAN, `M LAN AKISSI` M'LAN. */
const lostAtStart = /^([dmn])\s(?=\p{L}{2})/iu;

/** Many keyboards have no capital É: `KONé` is written in capitals. */
const inCapitals = (word: string): string => (/[a-z]|^\P{Lu}*$/u.test(word) ? word : word.toLocaleUpperCase('fr'));

/** The surname stands in capitals, at the start or at the end; else it is the first word, or the last of a reversed list. */
function splitName(name: string, isReversed = false): readonly [string, string] {
  const words = name.split(/[\s,;/]+/);
  const join = (from: number, to?: number) => words.slice(from, to).join(' ');
  const [first, last] = [words.findIndex(isFirstName), words.findLastIndex(isFirstName)];
  // `KONE AWA M`: an initial at the end says nothing of the words before it
  const isAloneAtEnd = first > 1 && first === words.length - 1 && words[first] === words[first]!.toUpperCase();
  if (first > 0 && !isAloneAtEnd) return [join(0, first), join(first)];
  const end = first === 0 && last < words.length - 1 ? last + 1 : 0;
  if (end > 0) return [join(end), join(0, end)];
  const [before = '', after] = name.split(/\s*[,;/]\s*/);
  if (before && after) return [before, after];
  // « GOORÉ BI » and « DE SOUZA » are one surname.
  const length = (isReversed ? /\sbi$|\sde \S+$/i : /^\S+ bi\b|^de /i).test(name) ? 2 : 1;
  return isReversed && words.length > length ? [join(-length), join(0, -length)] : [join(0, length), join(length)];
}

/** An initial is one too. */
const isFirstName = (word: string): boolean => word !== word.toUpperCase() || /^\p{L}\.?$/u.test(word);
