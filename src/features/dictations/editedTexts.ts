import { AppError } from '../../core/errors';
import { readJsonMap } from '../../data/json';
import type { Preferences } from '../../platform/platform';
import type { DictationText } from './dictationTexts';

const key = 'textes_dictee_modifies_v1';

/** The teacher's own versions, by the `id` of the text that each replaces. */
export const loadEditedDictationTexts = (preferences: Preferences): ReadonlyMap<string, string> =>
  new Map(Object.entries(readJsonMap(preferences.getText(key)) ?? {}).map(([id, text]) => [id, String(text)]));

/** Keeps the teacher's version of a text; the proposed one needs no keeping. */
export async function saveDictationText(
  preferences: Preferences,
  { id, texte }: DictationText,
  version: string,
): Promise<void> {
  const before = preferences.getText(key);
  if (before !== undefined && !readJsonMap(before)) await written(preferences.setText(`${key}_illisible`, before));
  const edited = new Map(loadEditedDictationTexts(preferences));
  if (version === texte) edited.delete(id);
  else edited.set(id, version);
  await written(preferences.setText(key, JSON.stringify(Object.fromEntries(edited))));
}

async function written(write: Promise<boolean>): Promise<void> {
  if (!(await write))
    throw new AppError("Le texte n'a pas pu être enregistré sur le téléphone. Libérez de l'espace, puis réessayez.");
}
