import type { App } from '../../app';
import { DirectorApi } from '../../api/directorApi';
import { ServerRefusal } from '../../core/errors';
import { Notifier } from '../../core/notifier';

const storedKey = 'directeur_disponible';
const askedAgainAfter = 600_000;

/** Whether the backend has a director's space at all: only then does the menu lead there. */
export const directorAccess = ({ platform: { preferences, clock }, requests }: App) => {
  const available = new Notifier(preferences.getFlag(storedKey) ?? false);
  let askedAt = -Infinity;
  const set = async (value: boolean): Promise<void> => {
    available.value = value;
    await preferences.setFlag(storedKey, value);
  };
  return {
    available,
    set,
    /** At most every ten minutes. Any answer but a clear one leaves what is known. */
    async refresh(): Promise<void> {
      const now = clock.now().getTime();
      if (now - askedAt < askedAgainAfter) return;
      askedAt = now;
      try {
        await new DirectorApi(requests).fetchState();
        await set(true);
      } catch (failure) {
        if (failure instanceof ServerRefusal && failure.code === 'FONCTION_INACTIVE') await set(false);
      }
    },
  };
};
