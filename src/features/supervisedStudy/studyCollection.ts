/*
 * Checks the JSON of a bank of CM2 exercises and hands it on as typed lessons and exercises, or
 * throws: a bank is taken whole or not at all. The envelope is checked first, then each exercise
 * by itself, then what binds them together. The check of a single exercise and that of distinct
 * ids also serve the saved history.
 */
import * as v from 'valibot';
import type { Platform } from '../../platform/platform';

const integer = v.pipe(v.number(), v.integer());
const filled = v.pipe(v.string(), v.regex(/\S/));

const lesson = v.object({ id: v.string(), semaine: integer, discipline: v.string(), intitule: v.string() });
/** What the application does not know of an exercise stays with it: the history keeps it whole. */
const exercise = v.looseObject({
  id: v.pipe(v.string(), v.nonEmpty()),
  niveau: v.literal('CM2'),
  discipline: v.string(),
  lecon_id: v.string(),
  lecon: v.string(),
  semaine_reference: v.pipe(integer, v.minValue(1), v.maxValue(30)),
  enonce: filled,
  consigne: filled,
  corrige: filled,
  difficulte: v.string(),
  type: v.string(),
});
/**
 * The exercises stay unknown at this stage: readStudyExercise checks them one by one and keeps
 * their extra fields, which a plain object schema like this one would drop.
 */
const file = v.object({
  schema_version: v.literal(1),
  niveau: v.literal('CM2'),
  version: v.string(),
  nombre_reel: integer,
  lecons: v.array(lesson),
  exercices: v.array(v.unknown()),
});

export type StudyLesson = Readonly<v.InferOutput<typeof lesson>>;
export type StudyExercise = Readonly<v.InferOutput<typeof exercise>>;
export interface StudyCollection {
  readonly version: string;
  readonly lessons: readonly StudyLesson[];
  readonly exercises: readonly StudyExercise[];
}

/** The exercises of the evening study. */
export const loadStudyCollection = async (platform: Platform): Promise<StudyCollection> =>
  readStudyCollection(JSON.parse(await platform.readAsset('data/etudes_surveillees_cm2.json')));

export function readStudyCollection(content: unknown): StudyCollection {
  const read = v.safeParse(file, content);
  if (!read.success) throw new Error('Format de banque CM2 non reconnu.');
  const { version, nombre_reel: count, lecons: lessons } = read.output;
  const exercises = read.output.exercices.map(readStudyExercise);
  const lessonsById = new Map(lessons.map((one) => [one.id, one]));
  // An exercise repeats the week, discipline and title of its lesson, and the three must agree
  // with the lesson that its `lecon_id` names. An unknown lesson gives undefined, which equals no
  // week, so the comparison stops there and fails.
  const isAttached = (one: StudyExercise) => {
    const its = lessonsById.get(one.lecon_id);
    return its?.semaine === one.semaine_reference && its.discipline === one.discipline && its.intitule === one.lecon;
  };
  if (!areDistinct(exercises) || !exercises.every(isAttached))
    throw new Error('Doublon ou rattachement de leçon invalide.');
  if (count !== exercises.length) throw new Error('Décompte de banque incorrect.');
  return { version, lessons, exercises };
}

export function readStudyExercise(content: unknown): StudyExercise {
  const read = v.safeParse(exercise, content);
  if (!read.success) throw new Error('Exercice CM2 incomplet.');
  return read.output;
}

/**
 * A set drops repeated ids: a, b, a leave 2 against 3 and give false. An empty list counts as
 * distinct.
 */
export const areDistinct = (those: readonly { readonly id: string }[]): boolean =>
  new Set(those.map(({ id }) => id)).size === those.length;
