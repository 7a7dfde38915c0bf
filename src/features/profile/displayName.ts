import type { App } from '../../app';
import { capitaliseSmallName } from '../../core/names';
import { Notifier } from '../../core/notifier';
import { profileNotKept } from '../../data/teacherProfile';

const storedKey = 'prenom_affichage';

/** The first name by which the teacher is greeted: `app.service(displayName).current`; nothing where none was entered. */
export const displayName = ({ platform: { preferences } }: App) => {
  const current = new Notifier(preferences.getText(storedKey)?.trim() || undefined);
  return {
    current,
    /** Until the teacher has chosen one, even none: the first given name of `KOUASSI Adjoua Marie`. */
    proposed: (fullName: string): string => {
      if (preferences.getText(storedKey) !== undefined) return '';
      const [, ...others] = fullName.trim().split(/\s+/);
      const given = others.find((name) => name !== name.toUpperCase()) ?? others[0] ?? '';
      return capitaliseSmallName(given.toLowerCase());
    },
    async save(text: string): Promise<void> {
      const name = text.trim();
      current.value = name || undefined;
      if (!(await preferences.setText(storedKey, name))) throw profileNotKept();
    },
  };
};
