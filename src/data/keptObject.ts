import { AppError } from '../core/errors';
import type { Preferences } from '../platform/platform';
import { readJsonMap, type JsonMap } from './json';

/**
 * A form that is kept as one JSON object in the preferences. A text that cannot be read is set aside before anything is
 * written over it.
 */
export const keptObject = (preferences: Preferences, key: string) => ({
  read: (): JsonMap | undefined => readJsonMap(preferences.getText(key)),
  async save(value: object): Promise<void> {
    const before = preferences.getText(key);
    const aside = !before || readJsonMap(before) ? true : await preferences.setText(`${key}_illisible`, before);
    if (!aside || !(await preferences.setText(key, JSON.stringify(value)))) throw notKept();
  },
});

const notKept = () =>
  new AppError(
    "Vos changements n'ont pas pu être enregistrés sur le téléphone. Libérez de l'espace, puis refaites la modification.",
  );
