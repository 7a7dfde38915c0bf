import { AppError } from '../core/errors';
import type { Preferences } from '../platform/platform';
import { readJsonMap, type JsonMap } from './json';

/**
 * Lets `write` put another text in the place of the one that is kept under a key: at once, or, where nothing can be made of
 * that one, as soon as the phone has it under a second key. Answers whether the new text is kept.
 */
export async function writeOver(
  preferences: Preferences,
  key: string,
  write: () => Promise<boolean>,
  read: (text: string) => unknown = readJsonMap,
): Promise<boolean> {
  const before = preferences.getText(key);
  if (before && !read(before) && !(await preferences.setText(`${key}_illisible`, before))) return false;
  return write();
}

export const replaceText = (
  preferences: Preferences,
  key: string,
  text: string,
  read?: (text: string) => unknown,
): Promise<boolean> => writeOver(preferences, key, () => preferences.setText(key, text), read);

/**
 * A form that is kept as one JSON object in the preferences. A text that cannot be read, or that `understand` makes
 * nothing of, is set aside before anything is written over it.
 */
export function keptObject<Form = JsonMap>(
  preferences: Preferences,
  key: string,
  understand: (stored: JsonMap) => Form | undefined = (stored) => stored as Form,
) {
  const formOf = (text: string | undefined): Form | undefined => {
    const stored = readJsonMap(text);
    return stored && understand(stored);
  };
  return {
    read: () => formOf(preferences.getText(key)),
    async save(value: object): Promise<void> {
      if (!(await replaceText(preferences, key, JSON.stringify(value), formOf))) throw notKept();
    },
  };
}

const notKept = () =>
  new AppError(
    "Vos changements n'ont pas pu être enregistrés sur le téléphone. Libérez de l'espace, puis refaites la modification.",
  );
