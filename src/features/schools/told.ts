import type { App } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';

/** Makes a change; a failure is told after `failed`. True where `change` made it. */
export async function told(app: App, failed: string, change: () => Promise<boolean | undefined>): Promise<boolean> {
  try {
    return (await change()) === true;
  } catch (failure) {
    app.navigator.showTimedMessage(`${failed} ${networkErrorMessage(failure)}`);
    return false;
  }
}

/**
 * Whether the schools, classes, pupils and marks entered on this phone are at the backend, after a try to send them; where
 * not, the teacher is told. `records`: those of kindergarten and remediation too.
 */
export async function ensureSynced(app: App, { records = false } = {}): Promise<boolean> {
  if ((await app.sync.hasNoUnsyncedChanges()) && !(records && (await holdsUnsentRecords(app)))) return true;
  app.navigator.showTimedMessage(
    'Des modifications de ce téléphone ne sont pas encore sauvegardées sur le serveur. Connectez-vous et laissez la synchronisation se terminer, puis réessayez.',
  );
  return false;
}

async function holdsUnsentRecords(app: App): Promise<boolean> {
  const { countUnsentRecords, sendEverything } = await import('../../data/moduleRecords/allModules');
  if ((await countUnsentRecords(app)) === 0) return false;
  await sendEverything(app);
  return (await countUnsentRecords(app)) > 0;
}
