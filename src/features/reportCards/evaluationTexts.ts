import { subjectDisplayName } from '../../core/evaluations';
import { formatMarkShort } from './resultTexts';

/** Where French divides long words, for columns that are too narrow for the whole one; more often in the narrowest. */
const divided: Readonly<Record<string, readonly string[]>> = {
  Expression: ['Expres-\nsion'],
  Mathématiques: ['Mathéma-\ntiques', 'Mathé-\nmati-\nques'],
  Exploitation: ['Exploi-\ntation'],
  Orthographe: ['Ortho-\ngraphe'],
  Graphisme: ['Gra-\nphisme'],
};
export function subjectHeading(subject: string, total: number, fits: (word: string) => boolean): string {
  const words = subjectDisplayName(subject).replaceAll('/', '/ ').split(' ');
  const fitted = words.map((word) => {
    const forms = [word, ...(divided[word] ?? [])];
    return forms.find((form) => form.split('\n').every(fits)) ?? forms.at(-1)!;
  });
  return `${fitted.join(' ')}\n(/${formatMarkShort(total)})`;
}
