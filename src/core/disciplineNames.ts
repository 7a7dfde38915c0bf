import { normaliseLabelKey } from './labels';

const names: Readonly<Record<string, string>> = {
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
};

/** What a discipline's code reads: `Sciences_Technologie` is « Sciences et technologie ». */
export const disciplineName = (code: string): string =>
  names[normaliseLabelKey(code)] ?? code.trim().replaceAll('_', ' ');
