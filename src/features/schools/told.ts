import type { App } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { hasOtherPhones } from '../../data/otherPhones';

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
 * not, the teacher is told what is not. `records`: those of kindergarten and remediation too.
 */
export async function ensureSynced(app: App, { records = false } = {}): Promise<boolean> {
  if (!records && (await app.sync.hasNoUnsyncedChanges())) return true;
  const { sendAndNameUnsent, unsentText } = await import('../../data/unsentWork');
  const left = await sendAndNameUnsent(app);
  if (left.length === 0) return true;
  app.navigator.showTimedMessage(
    `${unsentText(left)} Connectez-vous et laissez la synchronisation se terminer, puis réessayez.`,
  );
  return false;
}

/** The end of a sentence that asks before something is deleted: whoever shares the account loses it too. */
export const elsewhereToo = ({ platform }: App): string =>
  hasOtherPhones(platform.preferences) ? ', sur votre autre téléphone non plus' : '';
