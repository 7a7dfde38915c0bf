import { directorErrorText } from '../../api/directorApi';
import { useApp } from '../../app';
import { isConnectionFailure } from '../../core/failureMessages';
import { useLoaded } from '../../ui/states/useLoaded';
import { directorStatus } from './directorStatus';
import { useDecidedHere } from './useDecidedHere';

/** Nothing is decided on a copy. */
export const needsAnswer = 'Le serveur ne répond pas pour le moment. Réessayez dès que le réseau revient.';
export const noDirectorState =
  "L'Espace Directeur n'est pas encore disponible, ou aucune donnée n'est gardée sur cet appareil.";

/** The account's state with the directions, or the copy of it; neither value nor failure where the space is closed. */
export function useDirectorState() {
  const status = useApp().service(directorStatus);
  const loaded = useLoaded(() => status.fetchState(), {
    // nothing can be decided on a copy
    kept: (late) => (late ? status.keptState() : undefined),
    copied: true,
    tellsFailure: true, // by its `FreshnessLine`
    reasonOf: (failure) => (isConnectionFailure(failure) ? noDirectorState : directorErrorText(failure)),
  });
  return useDecidedHere(loaded, (decided) => status.changeKeptState(decided));
}
