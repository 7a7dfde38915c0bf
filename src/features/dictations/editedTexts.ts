import { keptObject } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';
import type { DictationText } from './dictationTexts';

const key = 'textes_dictee_modifies_v1';

/** The teacher's own versions, by the `id` of the text that each replaces. */
export const loadEditedDictationTexts = (preferences: Preferences): ReadonlyMap<string, string> =>
  new Map(Object.entries(keptObject(preferences, key).read() ?? {}).map(([id, text]) => [id, String(text)]));

/** Goes with each question for what may dictate one of them. */
export function withEditedTexts(preferences: Preferences): object {
  const edited = Object.fromEntries(loadEditedDictationTexts(preferences));
  return Object.keys(edited).length > 0 ? { textes_dictee_modifies: edited } : {};
}

/** Keeps the teacher's version of a text; the proposed one needs no keeping. */
export async function saveDictationText(
  preferences: Preferences,
  { id, texte }: DictationText,
  version: string,
): Promise<void> {
  const edited = new Map(loadEditedDictationTexts(preferences));
  if (version === texte) edited.delete(id);
  else edited.set(id, version);
  await keptObject(preferences, key).save(Object.fromEntries(edited));
}
