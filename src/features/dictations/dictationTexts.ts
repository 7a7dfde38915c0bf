import * as v from 'valibot';
import type { PrimaryLevel } from '../../core/levels';
import type { Platform } from '../../platform/platform';

const text = v.nullish(v.string(), '');
const integer = v.pipe(v.number(), v.transform(Math.trunc));

const dictationText = v.object({
  /** `dictee_CM1_semaine_03`: the teacher's own versions are kept under it. */
  id: v.string(),
  numero: integer,
  /** Nothing for a complementary dictation. */
  semaine: v.nullish(integer),
  titre: v.string(),
  texte: v.string(),
  notion_orthographe: text,
  notion_conjugaison: text,
  lectures_de_la_semaine: text,
  mots_a_surveiller: v.nullish(v.array(v.pipe(v.unknown(), v.transform(String))), []),
  /** The weeks whose test takes the text up again. */
  repris_en_controle: v.nullish(v.array(integer), []),
});
export type DictationText = v.InferOutput<typeof dictationText>;

/** The texts proposed for a level, in the order of the year. */
export async function loadDictationTexts(platform: Platform, level: PrimaryLevel): Promise<readonly DictationText[]> {
  const file: unknown = JSON.parse(await platform.readAsset(`data/textes_dictees_${level}.json`));
  return v.parse(v.object({ textes: v.array(dictationText) }), file).textes;
}

/** `CM1 · semaine 3 · texte n° 3` */
export function describeDictation({ id, semaine, numero }: DictationText): string {
  const parts = id.split('_');
  const week = semaine == null ? 'dictée complémentaire' : `semaine ${semaine}`;
  return [parts.length >= 4 && parts[1], week, `texte n° ${numero}`].filter(Boolean).join(' · ');
}

export const normalizeDictationText = (typed: string): string => typed.trim().replace(/\s+/g, ' ');

/** A dash or a mark that stands alone is no word; « l'école » is one. */
export const countDictationWords = (typed: string): number =>
  normalizeDictationText(typed)
    .split(' ')
    .filter((piece) => /[0-9A-Za-zÀ-ÿ]/.test(piece)).length;
