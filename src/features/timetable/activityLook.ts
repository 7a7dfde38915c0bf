import {
  ArrowLeftRight,
  BookOpen,
  Calculator,
  Dumbbell,
  Ear,
  Flag,
  FlaskConical,
  Globe,
  Handshake,
  Landmark,
  MessageCircle,
  Music,
  Palette,
  PencilRuler,
  PenLine,
  RotateCcw,
  Scale,
  ScanEye,
  Shapes,
  SpellCheck,
} from 'lucide-react';
import { tintAt, type Tint } from '../../ui/colors';
import type { Icon } from '../../ui/icons/AppIcon';
import { foldLabel } from './recreation';

const writing = ['expression ecrite', 'ecriture', 'dictee', 'graphisme', 'exercices ecrits'];
const language = ['grammaire', 'conjugaison', 'vocabulaire', 'orthographe'];
const songs = ['chant', 'comptine', 'poesie'];

// In each table the first row with a word of the label counts.
const tints: readonly (readonly [Tint, readonly string[]])[] = [
  ['vert', ['eps', 'salut']],
  ['bleu', ['transition', 'math']],
  ['peche', ['expression orale', ...songs]],
  ['lavande', ['sciences', 'histoire', 'geographie', 'edhc']],
  ['rose', writing],
  ['miel', ['lecture', ...language]],
];
const icons: readonly (readonly [Icon, readonly string[]])[] = [
  [Flag, ['salut']],
  [ArrowLeftRight, ['transition']],
  [Ear, ['discrimination auditive']],
  [ScanEye, ['discrimination visuelle']],
  [PencilRuler, ['etudes surveillees']],
  [Calculator, ['math']],
  [FlaskConical, ['sciences']],
  [Landmark, ['histoire']],
  [Globe, ['geographie']],
  [Dumbbell, ['eps']],
  [Music, songs],
  [MessageCircle, ['expression orale']],
  [PenLine, writing],
  [BookOpen, ['lecture']],
  [SpellCheck, language],
  [Scale, ['edhc']],
  [Palette, ['aec', 'art', 'dessin']],
  [Handshake, ['cooperative']],
  [RotateCcw, ['remediation', 'recuperation', 'renforcement']],
];
const find = <T>(rows: readonly (readonly [T, readonly string[]])[], label: string): T | undefined =>
  rows.find(([, words]) => words.some((word) => label.includes(word)))?.[0];

/** An activity without a known word has the same colour each time. */
export function activityTint(activity: string): Tint {
  const label = foldLabel(activity);
  return find(tints, label) ?? tintAt(label.length);
}
export const activityIcon = (activity: string): Icon => find(icons, foldLabel(activity)) ?? Shapes;
