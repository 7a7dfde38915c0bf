import { subjectDisplayName } from '../../core/evaluations';
import { formatMarkShort } from './resultTexts';

/** Long words are divided where French divides them, once the column is too narrow for the whole word. */
const divided: Readonly<Record<string, string>> = {
  Expression: 'Expres-\nsion',
  Mathématiques: 'Mathéma-\ntiques',
  Exploitation: 'Exploi-\ntation',
  Orthographe: 'Ortho-\ngraphe',
  Graphisme: 'Gra-\nphisme',
};
export function subjectHeading(subject: string, total: number, fits: (word: string) => boolean): string {
  const words = subjectDisplayName(subject).replaceAll('/', '/ ').split(' ');
  return `${words.map((word) => (fits(word) ? word : (divided[word] ?? word))).join(' ')}\n(/${formatMarkShort(total)})`;
}
