import { subjectDisplayName } from '../../core/evaluations';
import type { SubjectTotal } from '../../core/classResults';
import { valueAt } from '../../core/valueAt';
import { formatMarkShort } from './resultTexts';

/** Where French divides long words, for columns that are too narrow for the whole one; more often in the narrowest. */
const divided = {
  Expression: ['Expres-\nsion'],
  Mathématiques: ['Mathéma-\ntiques', 'Mathé-\nmati-\nques'],
  Exploitation: ['Exploi-\ntation'],
  Orthographe: ['Ortho-\ngraphe'],
  Graphisme: ['Gra-\nphisme'],
} satisfies Readonly<Record<string, readonly string[]>>;
export function subjectHeading(subject: string, total: number, fits: (word: string) => boolean): string {
  const words = subjectDisplayName(subject).replaceAll('/', '/ ').split(' ');
  const fitted = words.map((word) => {
    const forms = [word, ...(valueAt(divided, word) ?? [dividedBetweenSyllables(word, fits)])];
    return forms.find((form) => form.split('\n').every(fits)) ?? forms.at(-1)!;
  });
  return `${fitted.join(' ')}\n(/${formatMarkShort(total)})`;
}

/**
 * The headings of all subjects in letters of one size: the largest in which each fits its column, down to where nobody
 * reads them.
 */
export function subjectHeadings(
  subjects: readonly SubjectTotal[],
  largest: number,
  fitsAt: (size: number) => (word: string) => boolean,
): { readonly size: number; readonly texts: readonly string[] } {
  for (let size = largest; ; size -= 0.5) {
    const fits = fitsAt(size);
    const texts = subjects.map(({ discipline, bareme }) => subjectHeading(discipline, bareme, fits));
    if (size <= smallest || texts.every((heading) => heading.split(/[ \n]/).every(fits))) return { size, texts };
  }
}
const smallest = 5.5;

/** After a hyphen, and before a consonant that a vowel follows; `ch`, `gn`, `tr` and their like hold together, and no two letters stand alone. */
const betweenSyllables =
  /(?<=-)|(?<=\p{L}{2})(?<![cpt](?=h)|g(?=n)|[bcdfgptv](?=[lr]))(?=(?:[cpt]h|gn|[bcdfgptv][lr]|[bcdfghj-np-tv-xzç])[aeiouyàâéèêëîïôùûœ]\p{L})/iu;

/** For the subjects that a class added itself. Short words and pieces rather get smaller. */
function dividedBetweenSyllables(word: string, fits: (word: string) => boolean): string {
  if (word.length < 9) return word;
  const [first = '', ...others] = word.split(betweenSyllables);
  const lines = [first];
  for (const syllable of others) {
    const longer = lines.at(-1)! + syllable;
    if (longer.length < 6 || fits(`${longer}-`.replace('--', '-'))) lines[lines.length - 1] = longer;
    else lines.push(syllable);
  }
  return lines.join('-\n').replaceAll('--', '-');
}
