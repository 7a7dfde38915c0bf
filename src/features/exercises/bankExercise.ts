import * as v from 'valibot';
import type { JsonMap } from '../../data/json';

/** Whatever came, as text; empty where nothing did. */
const text = v.nullish(
  v.pipe(
    v.unknown(),
    v.transform((value) => String(value as string)),
  ),
  '',
);
/** A kind, then its content; an exercise may hold kinds that this version does not know. */
const blocks = v.pipe(v.nullish(v.array(v.unknown()), []), v.readonly());

const bankExercise = v.object({
  id: text,
  /** Several exercises may be about one text. */
  texte: v.nullish(v.object({ id: text, titre: text, texte: text, source_livre: v.nullish(text) })),
  consigne: text,
  sujet: blocks,
  /** It has a figure, which documents show, and the phone where it is squared paper. */
  avec_figure: v.nullish(v.boolean(), false),
  corrige: blocks,
});
export type BankExercise = Readonly<v.InferOutput<typeof bankExercise>>;

export interface FoundExercises {
  readonly exercises: readonly BankExercise[];
  /** How many the bank has for the lesson. */
  readonly available: number;
}

export function readFoundExercises({ exercices, disponibles }: JsonMap): FoundExercises {
  const exercises = v.parse(v.nullish(v.array(bankExercise), []), exercices);
  return { exercises, available: typeof disponibles === 'number' ? disponibles : exercises.length };
}
