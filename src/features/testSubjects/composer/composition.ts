import { mapIn, mapsIn, numberIn, textsIn, textOf, type JsonMap } from '../../../data/json';

/** One lesson that a test may be made of. */
export interface LessonToEvaluate {
  /** The part of the test that it belongs to. */
  readonly rubrique: string;
  readonly discipline: string;
  readonly intitule: string;
  readonly semaine: number;
  /** How many exercises the bank has for it. */
  readonly nb_exercices: number;
}
export interface LessonChoice {
  readonly sections: readonly string[];
  /** Sections that come by themselves, such as a dictation. */
  readonly withoutLesson: ReadonlySet<string>;
  readonly lessons: readonly LessonToEvaluate[];
}
export interface ComposerChoices {
  /** Keys of lessons. */
  readonly selection: ReadonlySet<string>;
  /** How many exercises each section gets; in CM1 and CM2 whether it is part of the test. */
  readonly counts: Readonly<Record<string, number>>;
  readonly completeEmptyParts: boolean;
}
/** Tells what becomes of the choices: the same function as long as the screen lives. */
export type ChangeChoices = (change: (choices: ComposerChoices) => ComposerChoices) => void;
export interface CompositionRequest {
  readonly niveau: string;
  readonly lecons: readonly { readonly semaine: number; readonly discipline: string }[];
  readonly nombre_par_section: Readonly<Record<string, number>>;
  readonly completer_parties_vides: boolean;
}

export const mostExercises = 40;

/** A test usually takes up four weeks: the first of them. */
export const firstWeekOfTest = (week: number): number => Math.max(1, week - 3);

/** In CM1 and CM2 a test is made of whole papers. */
export const hasPapers = (level: string): boolean => level === 'CM1' || level === 'CM2';

/** Lessons of one discipline and week are chosen together: a request cannot tell them apart. */
export const keyOf = ({ discipline, semaine }: LessonToEvaluate): string => `${discipline}|${semaine}`;

export function readLessonChoice(data: JsonMap): LessonChoice {
  const whole = (value: unknown) => (typeof value === 'number' ? Math.trunc(value) : 0);
  const lessons = mapsIn(data['lecons']);
  return {
    sections: textsIn(data['rubriques']),
    withoutLesson: new Set(textsIn(data['rubriques_sans_lecon'])),
    lessons: lessons.map((lesson) => ({
      rubrique: textOf(lesson['rubrique']) ?? '',
      discipline: textOf(lesson['discipline']) ?? '',
      intitule: textOf(lesson['intitule']) ?? '',
      semaine: whole(lesson['semaine']),
      nb_exercices: whole(lesson['nb_exercices']),
    })),
  };
}

export const firstChoices = (level: string, { sections, withoutLesson }: LessonChoice): ComposerChoices => ({
  selection: new Set(),
  counts: Object.fromEntries(
    sections.map((section) => [section, hasPapers(level) || withoutLesson.has(section) ? 1 : 5]),
  ),
  completeEmptyParts: true,
});

/** As the phone keeps them; in a new year the class has learnt none of those lessons yet. */
export const readChoices = (kept: JsonMap | undefined, schoolYear: string): ComposerChoices | undefined =>
  kept?.['schoolYear'] === schoolYear
    ? {
        selection: new Set(textsIn(kept['selection'])),
        counts: Object.fromEntries(
          Object.entries(mapIn(kept['counts'])).map(([section, count]) => [section, numberIn(count) ?? 0]),
        ),
        completeEmptyParts: kept['completeEmptyParts'] !== false,
      }
    : undefined;

export const lessonsIn = ({ lessons }: LessonChoice, section: string): readonly LessonToEvaluate[] =>
  lessons.filter(({ rubrique }) => rubrique === section);

export const chosenIn = (
  choice: LessonChoice,
  { selection }: ComposerChoices,
  section: string,
): readonly LessonToEvaluate[] => lessonsIn(choice, section).filter((lesson) => selection.has(keyOf(lesson)));

export const choose = (onChange: ChangeChoices, lessons: readonly LessonToEvaluate[], chosen: boolean): void =>
  onChange((choices) => {
    const selection = new Set(choices.selection);
    for (const key of lessons.map(keyOf)) {
      if (chosen) selection.add(key);
      else selection.delete(key);
    }
    return { ...choices, selection };
  });

/** The sections that the test can have: those that need no lesson, and those with a chosen one. */
export const countedSections = (choice: LessonChoice, choices: ComposerChoices): readonly string[] =>
  choice.sections.filter(
    (section) => choice.withoutLesson.has(section) || chosenIn(choice, choices, section).length > 0,
  );

/** Nothing while there is nothing to ask for. */
export function buildCompositionRequest(
  niveau: string,
  choice: LessonChoice,
  choices: ComposerChoices,
): CompositionRequest | undefined {
  const sections = countedSections(choice, choices).filter((section) => choices.counts[section]);
  const lessons = choice.lessons.filter(
    (lesson) => choices.selection.has(keyOf(lesson)) && sections.includes(lesson.rubrique),
  );
  if (lessons.length === 0 && !sections.some((section) => choice.withoutLesson.has(section))) return undefined;
  return {
    niveau,
    lecons: lessons.map(({ semaine, discipline }) => ({ semaine, discipline })),
    nombre_par_section: Object.fromEntries(sections.map((section) => [section, choices.counts[section]!])),
    completer_parties_vides: choices.completeEmptyParts,
  };
}

/** A lesson's title as it is listed: `Les nombres · la dizaine`. */
export const cleanLessonTitle = (title: string): string =>
  title
    .replace(/^\s*-\s*/, '')
    .replaceAll(' - ', ' · ')
    .trim() || 'Leçon';

/** The composition of this month; the year begins with October's, in September already. */
export const monthlyNumber = (month: number): number => [4, 5, 6, 7, 8, 9, 10, 10, 1, 1, 2, 3][month - 1]!;

export const ordinals = [
  'Première',
  'Deuxième',
  'Troisième',
  'Quatrième',
  'Cinquième',
  'Sixième',
  'Septième',
  'Huitième',
  'Neuvième',
  'Dixième',
] as const;
