import { plainWords } from '../core/labels';
import { isPreparatoryLevel } from '../core/levels';

/** What is taught, as lesson sheets name it. */
export interface Subject {
  readonly discipline: string;
  /** French is divided. */
  readonly subSubject?: string;
  /** Some subjects are taught in lessons of several kinds, under names of their own. */
  readonly kind?: string;
}

/**
 * What a lesson is taught with: the sheet of a lesson of the programme, one of exercises or of deepening; that of a
 * remediation session comes out of its own module.
 */
export type LessonSheetKind = 'lecon' | 'exercices' | 'approfondissement' | 'remediation';

export interface ReadLesson {
  /** All that it names: none where it is for exercises of any, or where only the teacher knows what its name means. */
  readonly subjects: readonly Subject[];
  /** Nothing for what is held without one: supervised study, the co-operative, breaks. */
  readonly sheet: LessonSheetKind | undefined;
  /** Breaks, welcomes and ceremonies are no lessons. */
  readonly isPause: boolean;
}

const french = (subSubject: string, kind?: string): Subject => ({
  ...{ discipline: 'Francais', subSubject },
  ...(kind && { kind }),
});

/**
 * The names that timetables, programmes and teachers have for the subjects, as `plainWords` leaves them. What one has taken
 * the next ones don't see: « Expression écrite » is no « Écriture ».
 */
const subjects: readonly (readonly [names: RegExp, subject: Subject])[] = [
  [/\bexpression orale\b|\blangage\b/, french('Expression_orale')],
  [/\bexpression ecrite\b|\bredaction\b/, french('Expression_ecrite')],
  // In its first weeks the CP1 learns to hear and to see the signs that it will read.
  [/\bdiscrimination( auditive| visuelle)?\b|\b(pre )?lecture\b/, french('Lecture')],
  [/\b(ecriture (et )?)?graphisme\b/, french('Graphisme')],
  [/\becriture\b/, french('Ecriture')],
  [/\bvocabulaire\b/, french('Exploitation_de_texte_1', 'Vocabulaire')],
  [/\borthographe\b/, french('Exploitation_de_texte_1', 'Orthographe')],
  [/\bgrammaire\b/, french('Exploitation_de_texte_2', 'Grammaire')],
  [/\bconjugaison\b/, french('Exploitation_de_texte_2', 'Conjugaison')],
  [/\bexploitation de texte 1\b/, french('Exploitation_de_texte_1')],
  [/\bexploitation de texte 2\b/, french('Exploitation_de_texte_2')],
  [/\bpoesie\b|\bpoeme\b|\brecitation\b/, french('Poesie')],
  [/\bdictee\b/, french('Dictee')],
  // Those of the kindergarten.
  [/\bmath(s|ematiques?)? quantites( et nombres)?\b/, { discipline: 'Mathematiques', kind: 'Quantites' }],
  [
    /\bmath(s|ematiques?)? (formes( et espace)?|trier comparer mesurer)\b/,
    { discipline: 'Mathematiques', kind: 'Formes' },
  ],
  [/\baec dessin( et modelage)?\b/, { discipline: 'AEC', kind: 'Dessin' }],
  [/\baec chant( et rythme)?\b/, { discipline: 'AEC', kind: 'Chant' }],
  [/\beps parcours( de motricite)?\b/, { discipline: 'EPS', kind: 'Parcours' }],
  [/\beps (jeux collectifs|danse)\b/, { discipline: 'EPS', kind: 'Jeux' }],
  [/\bmath(s|ematiques?)?\b|\bcalcul\b|\bgeometrie\b|\bnumeration\b|\bproblemes?\b/, { discipline: 'Mathematiques' }],
  [/\bhistoire\b/, { discipline: 'Histoire' }],
  [/\bgeo(graphie)?\b/, { discipline: 'Geographie' }],
  [/\bsciences?\b/, { discipline: 'Sciences_Technologie' }],
  [/\bedhc\b|\beducation civique\b/, { discipline: 'EDHC' }],
  [/\beps\b|\bsport\b|\beducation physique\b/, { discipline: 'EPS' }],
  [/\baec\b|\bdessin\b|\bchant\b|\bmusique\b/, { discipline: 'AEC' }],
  [/\baem\b/, { discipline: 'AEM' }],
];
const allOfFrench = /\bfrancais\b|\bexploitation de texte\b/;

const pause =
  /^(salut|accueil|recre(ation)?|pause|cantine|dejeuner|gouter|transition|repos|sieste|jeux libres|rangement|depart)\b/;
const withoutSheet = /\betudes? surveillees?\b|\bcooperative\b/;

/** What a line of a timetable is for, whoever wrote it: « Lecture 2 », « Maths (Remédiation) ». */
export function readLesson(name: string, level: string): ReadLesson {
  const words = wordsOf(name);
  const isPause = pause.test(words);
  if (isPause || withoutSheet.test(words)) return { subjects: [], sheet: undefined, isPause };
  const named = subjectsIn(words);
  const kind = sheetKind(words, level);
  // The guides have no support in mathematics for the CP2.
  const isWithout = kind === 'remediation' && level === 'CP2' && named[0]?.discipline === 'Mathematiques';
  return { subjects: named, sheet: isWithout ? undefined : kind, isPause };
}

/** The first subject that a text names: `Écriture`, `E.P.S.` */
export const subjectNamed = (name: string): Subject | undefined => subjectsIn(wordsOf(name))[0];

const wordsOf = (name: string): string => plainWords(name.replaceAll('.', ''));

function subjectsIn(words: string): readonly Subject[] {
  let rest = words;
  const found = subjects.flatMap(([names, subject]) => {
    const before = rest;
    rest = rest.replace(names, '|');
    return rest === before ? [] : [subject];
  });
  const isFrench = allOfFrench.test(words) && !found.some(({ discipline }) => discipline === 'Francais');
  return isFrench ? [{ discipline: 'Francais' }, ...found] : found;
}

function sheetKind(words: string, level: string): LessonSheetKind {
  if (/\b(remediation|soutien|pnapas)\b/.test(words)) return 'remediation';
  // CP1 and CP2 use these lessons for support.
  if (isPreparatoryLevel(level)) return /\b(renforcement|recuperation)\b/.test(words) ? 'remediation' : 'lecon';
  if (!/^(CE2|CM1|CM2)$/.test(level)) return 'lecon';
  if (/\b(renforcement|approfondissement)\b/.test(words)) return 'approfondissement';
  return /\b(recuperation|exercices?)\b/.test(words) ? 'exercices' : 'lecon';
}

/** Whether a lesson of one is a lesson of the other too: « Français » has all that French is divided into. */
export const isSameSubject = (one: Subject, other: Subject): boolean =>
  one.discipline === other.discipline &&
  isSameOrOpen(one.subSubject, other.subSubject) &&
  isSameOrOpen(one.kind, other.kind);
const isSameOrOpen = (one: string | undefined, other: string | undefined): boolean => !one || !other || one === other;
