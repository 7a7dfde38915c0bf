import { AppError } from '../core/errors';
import type { Preferences } from '../platform/platform';
import { readJsonMap, type JsonMap } from './json';

/**
 * A form that is kept as one JSON object in the preferences. A text that cannot be read, or that `understand` makes
 * nothing of, is set aside before anything is written over it.
 */
export function keptObject<Form = JsonMap>(
  preferences: Preferences,
  key: string,
  understand: (stored: JsonMap) => Form | undefined = (stored) => stored as Form,
) {
  const read = (): Form | undefined => {
    const stored = readJsonMap(preferences.getText(key));
    return stored && understand(stored);
  };
  return {
    read,
    async save(value: object): Promise<void> {
      const before = preferences.getText(key);
      const aside = !before || read() ? true : await preferences.setText(`${key}_illisible`, before);
      if (!aside || !(await preferences.setText(key, JSON.stringify(value)))) throw notKept();
    },
  };
}

const notKept = () =>
  new AppError(
    "Vos changements n'ont pas pu être enregistrés sur le téléphone. Libérez de l'espace, puis refaites la modification.",
  );
