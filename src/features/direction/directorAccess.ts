import type { App } from '../../app';
import { Notifier } from '../../core/notifier';

const storedKey = 'directeur_disponible';

/** Whether the backend has a director's space at all, as `directorStatus` learned last: only then does the menu lead there. */
export const directorAccess = ({ platform: { preferences } }: App) => {
  const available = new Notifier(preferences.getFlag(storedKey) ?? false);
  return {
    available,
    async setDirectorAvailable(value: boolean): Promise<void> {
      available.value = value;
      await preferences.setFlag(storedKey, value);
    },
  };
};
