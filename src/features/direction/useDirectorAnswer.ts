import { directorErrorText, type DirectorApi } from '../../api/directorApi';
import { useApp } from '../../app';
import { isConnectionFailure } from '../../core/failureMessages';
import { useLoaded } from '../../ui/states/useLoaded';
import { directorStatus } from './directorStatus';
import { useDecidedHere } from './useDecidedHere';

const notKept = "Hors connexion : ces données n'ont pas encore été consultées sur cet appareil.";

/** What the backend answers for an `entry` of a school, or the copy of it on the phone. */
export function useDirectorAnswer<Data extends object>(
  establishment: string,
  entry: string,
  fetch: (api: DirectorApi) => Promise<Data>,
) {
  const status = useApp().service(directorStatus);
  const loaded = useLoaded(() => status.fetchAndKeep(establishment, entry, fetch), {
    // nothing can be decided on a copy
    kept: (late) => (late ? status.keptAnswer<Data>(establishment, entry) : undefined),
    copied: true,
    subject: entry,
    tellsFailure: true, // by its `FreshnessLine`
    reasonOf: (failure) => (isConnectionFailure(failure) ? notKept : directorErrorText(failure)),
  });
  return useDecidedHere(loaded, (decided) => status.changeKeptAnswer(establishment, entry, decided));
}
