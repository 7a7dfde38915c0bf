/*
 * Turns a discipline's code into the French wording that is shown: the code is normalised and
 * looked up in a table, and one the table lacks is shown as it came, trimmed and with spaces for
 * underscores.
 */
import { normaliseLabelKey } from './labels';
import { valueAt } from './valueAt';

/**
 * Keys must be spelled exactly as `normaliseLabelKey` returns them, or the lookup misses.
 */
const names = {
  'sciences technologie': 'Sciences et technologie',
  'sciences et technologie': 'Sciences et technologie',
  francais: 'Français',
  mathematiques: 'Mathématiques',
  'histoire geographie': 'Histoire-Géographie',
  histoire: 'Histoire',
  geographie: 'Géographie',
  edhc: 'EDHC',
  eps: 'EPS',
  aec: 'AEC',
  tice: 'TICE',
  lecture: 'Lecture',
  'lecture ecriture': 'Lecture-écriture',
  ecriture: 'Écriture',
  'expression orale': 'Expression orale',
  'expression ecrite': 'Expression écrite',
  poesie: 'Poésie',
  dictee: 'Dictée',
} satisfies Readonly<Record<string, string>>;

/** What a discipline's code reads: `Sciences_Technologie` is « Sciences et technologie ». */
export const disciplineName = (code: string): string =>
  valueAt(names, normaliseLabelKey(code)) ?? code.trim().replaceAll('_', ' ');
