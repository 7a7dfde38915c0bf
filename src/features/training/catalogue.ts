/*
 * Turns the backend's JSON, with its French keys, into the typed catalogue that the training
 * screens draw. `readCatalogue` reads the whole and `readSummary` each course; missing fields get
 * a fallback instead of failing. The threshold, question count and icon rules are exported so that
 * a single course is read by the same ones.
 */
import { BookOpen, GraduationCap, Landmark, LifeBuoy, Scale, Sprout, Timer, Users } from 'lucide';
import { mapIn, mapsIn, numberIn, textOf, type JsonMap } from '../../data/json';
import type { Icon } from '../../ui/icons/AppIcon';

/** The courses, and how far the teacher has come in them. */
export interface Catalogue {
  readonly courses: readonly CourseSummary[];
  readonly medalCount: number;
  /** For all courses together; its name stands there before it is won. */
  readonly honour: { readonly won: boolean; readonly name: string };
  /** In percent. */
  readonly threshold: number;
  readonly questions: number;
}
export interface CourseSummary {
  readonly id: string;
  readonly title: string;
  readonly subtitle: string;
  readonly icon: Icon;
  readonly chapters: number;
  /**
   * Text, not a number, so that "?" can stand where the length is unknown.
   */
  readonly minutes: string;
  /** In percent; nothing before the first test. */
  readonly best: number | undefined;
  readonly medal: { readonly won: boolean; readonly name: string };
}

export function readCatalogue({ modules, medailles, seuil, nb_questions_test }: JsonMap): Catalogue {
  const medals = mapIn(medailles);
  // The backend gives the threshold as a part of one: 0.8 becomes 80. A medal counts as won only
  // on a real `true`, not on 1 or "true".
  return {
    courses: mapsIn(modules).map(readSummary),
    medalCount: numberIn(medals['nb']) ?? 0,
    honour: { won: medals['speciale'] === true, name: textOf(medals['medaille_speciale']) ?? "Médaille d'honneur" },
    threshold: thresholdIn(seuil),
    questions: numberIn(nb_questions_test) ?? usualQuestions,
  };
}

function readSummary(summary: JsonMap): CourseSummary {
  const title = textOf(summary['titre']) ?? '';
  // Rounded down below, so that 79.6 shows as 79 and doesn't seem to reach a threshold of 80.
  const best = numberIn(summary['meilleur_pourcentage']);
  return {
    id: textOf(summary['id']) ?? '',
    title,
    subtitle: textOf(summary['sous_titre']) ?? '',
    icon: iconForName(summary['icone']),
    chapters: numberIn(summary['nb_chapitres']) ?? 5,
    minutes: textOf(summary['duree_min']) ?? '?',
    best: best === undefined ? undefined : Math.floor(best),
    medal: { won: summary['medaille_gagnee'] === true, name: textOf(summary['medaille']) ?? title },
  };
}

export const usualQuestions = 20;
/** The part of right answers that wins a medal, in percent. */
export const thresholdIn = (part: unknown): number => Math.round((numberIn(part) ?? 0.8) * 100);

/**
 * Keyed by `unknown` so that a raw JSON value can be looked up unchecked; whatever isn't listed
 * gets `GraduationCap`.
 */
const icons = new Map<unknown, Icon>([
  ['life-buoy', LifeBuoy],
  ['users', Users],
  ['book-open', BookOpen],
  ['scale', Scale],
  ['timer', Timer],
  ['sprout', Sprout],
  ['landmark', Landmark],
]);
export const iconForName = (name: unknown): Icon => icons.get(name) ?? GraduationCap;
