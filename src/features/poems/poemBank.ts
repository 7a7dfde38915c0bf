import * as v from 'valibot';
import type { App } from '../../app';

const text = v.nullish(v.string(), '');
const integer = v.pipe(v.number(), v.transform(Math.trunc));

const poemChoice = v.object({
  position_id: v.string(),
  titre: text,
  origine: text,
  auteur: text,
  nb_seances: v.nullish(integer, 4),
  /** Nothing where the poem stands in the pupils' book. */
  texte: v.nullish(v.string()),
});
const poemSlot = v.object({
  numero: integer,
  theme: text,
  /** As the guide words it. */
  sujet: text,
  semaines: v.nullish(v.array(integer), []),
  /** The `position_id` of the choice proposed first. */
  par_defaut: text,
  choix: v.nullish(v.array(poemChoice), []),
});
export type PoemChoice = v.InferOutput<typeof poemChoice>;
export type PoemSlot = v.InferOutput<typeof poemSlot>;

export const readPoemBank = (file: unknown): readonly PoemSlot[] =>
  v
    .parse(v.object({ creneaux: v.nullish(v.array(poemSlot), []) }), file)
    .creneaux.toSorted((one, other) => one.numero - other.numero);

/** The poems of CM1, read once; a reading that failed is tried again at the next opening. */
export const poemBank = ({ platform }: App) => {
  let slots: readonly PoemSlot[] | undefined;
  return {
    loadPoemBank: async (): Promise<readonly PoemSlot[]> =>
      (slots ??= readPoemBank(JSON.parse(await platform.readAsset('data/poemes_CM1.json')))),
  };
};

/** `Semaines 3, 4 et 5` */
export function formatSlotWeeks({ semaines }: Pick<PoemSlot, 'semaines'>): string {
  if (semaines.length < 2) return semaines.map((week) => `Semaine ${week}`).join('');
  return `Semaines ${semaines.slice(0, -1).join(', ')} et ${semaines.at(-1)}`;
}
