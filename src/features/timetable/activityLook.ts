import { tintAt, type Tint } from '../../ui/tints';
import { foldLabel } from './recreation';

const songs = ['chant', 'comptine', 'poesie'];
const writing = ['expression ecrite', 'ecriture', 'dictee', 'graphisme', 'exercices ecrits'];
const language = ['grammaire', 'conjugaison', 'vocabulaire', 'orthographe'];

// The first row with a word of the label counts.
const tints: readonly (readonly [Tint, readonly string[]])[] = [
  ['vert', ['eps', 'salut']],
  ['bleu', ['transition', 'math']],
  ['peche', ['expression orale', ...songs]],
  ['lavande', ['sciences', 'histoire', 'geographie', 'edhc']],
  ['rose', writing],
  ['miel', ['lecture', ...language]],
];

/** An activity without a known word has the same colour each time. */
export function activityColourFamily(activity: string): Tint {
  const label = foldLabel(activity);
  return tints.find(([, words]) => words.some((word) => label.includes(word)))?.[0] ?? tintAt(label.length);
}
