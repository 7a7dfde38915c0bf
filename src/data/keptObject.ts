import { AppError } from '../core/errors';
import type { Preferences } from '../platform/platform';
import { readJsonMap, type JsonMap } from './json';

/**
 * Puts the text kept under a key aside where nothing can be made of it, before another one is written over it. Answers
 * nothing where it can be read, else whether the phone took the copy.
 */
export function setAsideDamaged(
  preferences: Preferences,
  key: string,
  read: (text: string) => unknown = readJsonMap,
): Promise<boolean> | undefined {
  const text = preferences.getText(key);
  return text && !read(text) ? preferences.setText(`${key}_illisible`, text) : undefined;
}

/** Writes a text in the place of another one, which is set aside first where nothing can be made of it. Whether it is kept. */
export async function replaceText(
  preferences: Preferences,
  key: string,
  text: string,
  read?: (text: string) => unknown,
): Promise<boolean> {
  const aside = setAsideDamaged(preferences, key, read);
  return (!aside || (await aside)) && preferences.setText(key, text);
}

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
