import { plainWords, normaliseLabelKey } from './labels';
import { valueAt } from './valueAt';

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

/** What a discipline of the programme is called where sheets are asked for; French is divided into its subjects. */
export interface RequestedSubject {
  readonly discipline: string;
  readonly subSubject?: string;
}
const french = (subSubject: string): RequestedSubject => ({ discipline: 'Francais', subSubject });
const subjects = {
  lecture: french('Lecture'),
  ecriture: french('Ecriture'),
  graphisme: french('Graphisme'),
  'expression orale': french('Expression_orale'),
  'expression ecrite': french('Expression_ecrite'),
  'exploitation de texte 1': french('Exploitation_de_texte_1'),
  'exploitation de texte 2': french('Exploitation_de_texte_2'),
  // as the timetable calls the lessons of the two
  ...{ vocabulaire: french('Exploitation_de_texte_1'), orthographe: french('Exploitation_de_texte_1') },
  ...{ grammaire: french('Exploitation_de_texte_2'), conjugaison: french('Exploitation_de_texte_2') },
  poesie: french('Poesie'),
  dictee: french('Dictee'),
  mathematiques: { discipline: 'Mathematiques' },
  histoire: { discipline: 'Histoire' },
  geographie: { discipline: 'Geographie' },
  'sciences et technologie': { discipline: 'Sciences_Technologie' },
  edhc: { discipline: 'EDHC' },
  eps: { discipline: 'EPS' },
  aec: { discipline: 'AEC' },
} satisfies Readonly<Record<string, RequestedSubject>>;
/** `E.P.S.` is `EPS` too. */
export const requestedSubject = (discipline: string): RequestedSubject | undefined =>
  valueAt(subjects, plainWords(discipline.replaceAll('.', '')));
