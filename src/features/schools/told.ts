import type { App } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';

/** Makes a change; a failure is told after `failed`. True where `change` made it. */
export async function told(app: App, failed: string, change: () => Promise<boolean>): Promise<boolean> {
  try {
    return await change();
  } catch (failure) {
    app.navigator.showTimedMessage(`${failed} ${networkErrorMessage(failure)}`);
    return false;
  }
}

/**
 * Whether everything entered on this phone is at the backend, after a try to send it; where not, the teacher is told. The
 * backend puts schools and classes away by itself, and would not know what is still here.
 */
export async function ensureSynced(app: App): Promise<boolean> {
  if (await app.sync.hasNoUnsyncedChanges()) return true;
  app.navigator.showTimedMessage(
    'Des modifications de ce téléphone ne sont pas encore sauvegardées sur le serveur. Connectez-vous et laissez la synchronisation se terminer, puis réessayez.',
  );
  return false;
}
