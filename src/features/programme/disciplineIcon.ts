/*
 * Chooses an icon by comparing the plain words of a discipline with a list of beginnings. The rows
 * are tried from the top, so their order decides between several matches, and Shapes serves where
 * none fits.
 */
import {
  ArrowLeftRight,
  BookOpen,
  BookOpenCheck,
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
  Sprout,
} from 'lucide';
import { plainWords } from '../../core/labels';
import type { Icon } from '../../ui/icons/AppIcon';

// The first row with the beginning of a word of the label counts.
const icons: readonly (readonly [Icon, readonly string[]])[] = [
  [Flag, ['salut']],
  [ArrowLeftRight, ['transition']],
  [Ear, ['discrimination auditive']],
  [ScanEye, ['discrimination visuelle']],
  [PencilRuler, ['etudes surveillees']],
  [BookOpenCheck, ['exploitation']],
  [Calculator, ['math']],
  [FlaskConical, ['science']],
  [Landmark, ['histoire']],
  [Globe, ['geographie']],
  [Dumbbell, ['eps', 'sport']],
  [Music, ['chant', 'comptine', 'poesie']],
  [MessageCircle, ['orale', 'conversation']],
  [PenLine, ['expression ecrite', 'ecriture', 'dictee', 'graphisme', 'exercices ecrits']],
  [BookOpen, ['lecture', 'francais']],
  [SpellCheck, ['grammaire', 'conjugaison', 'vocabulaire', 'orthographe']],
  [Scale, ['edhc', 'droits']],
  [Sprout, ['eveil', 'milieu']],
  [Palette, ['aec', 'art', 'dessin']],
  [Handshake, ['cooperative']],
  [RotateCcw, ['remediation', 'recuperation', 'renforcement']],
];

/** The same picture for a discipline in the programme, the timetable and the distribution of a month. */
export function disciplineIcon(discipline: string): Icon {
  // The space in front lets a beginning match the first word too. For "art", "artistique" fits
  // because the end is open, but "depart" does not because no space stands before it.
  const label = ` ${plainWords(discipline)}`;
  // A label that reads "lecture et ecriture" gets PenLine, since that row stands above the one
  // with "lecture".
  return icons.find(([, words]) => words.some((word) => label.includes(` ${word}`)))?.[0] ?? Shapes;
}
