import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { profileNotKept } from '../../data/teacherProfile';

const storedKey = 'prenom_affichage';

/** The first name by which the teacher is greeted: `app.service(displayName).current`; nothing where none was entered. */
export const displayName = ({ platform: { preferences } }: App) => {
  const current = new Notifier(preferences.getText(storedKey)?.trim() || undefined);
  return {
    current,
    async save(text: string): Promise<void> {
      const name = text.trim();
      current.value = name || undefined;
      if (!(await (name ? preferences.setText(storedKey, name) : preferences.remove(storedKey))))
        throw profileNotKept();
    },
  };
};
