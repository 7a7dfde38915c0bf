import type { App } from '../../app';
import { localMomentText } from '../../core/days';
import { AppError } from '../../core/errors';
import { Notifier } from '../../core/notifier';
import { safeParse } from '../../core/safeParse';
import { readJsonMap } from '../../data/json';

/** Another version asks every teacher again. */
const currentVersion = '1 (21/10/2026)';
const keyOf = (identity: string) => `protection_donnees_${identity}`;

export interface DataConsent {
  readonly version: string;
  readonly acceptedAt: Date;
}

/** Whether the teacher has agreed to protect what this phone holds of the pupils: `app.service(dataConsent)`. */
export const dataConsent = ({ identity, platform: { clock, preferences } }: App) => {
  /** Nothing before `check`. */
  const accepted = new Notifier<boolean | undefined>(undefined);
  const ownKey = async () => keyOf(await identity.getDeviceId().catch(() => 'INCONNU'));
  const readDataConsent = (key: string): DataConsent | undefined => {
    const { version, acceptee_le } = readJsonMap(preferences.getText(key)) ?? {};
    const acceptedAt = typeof acceptee_le === 'string' ? safeParse(acceptee_le) : undefined;
    return typeof version === 'string' && acceptedAt ? { version, acceptedAt } : undefined;
  };
  return {
    accepted,
    async check(): Promise<void> {
      accepted.value = readDataConsent(await ownKey())?.version === currentVersion;
    },
    /** What was agreed to on this phone, an older version too. */
    async loadDataProtectionAcceptance(): Promise<DataConsent | undefined> {
      const own = await identity.getDeviceId().catch(() => undefined);
      return own === undefined ? undefined : readDataConsent(keyOf(own));
    },
    /** Fails where the phone did not keep it: the conditions are then not accepted. */
    async recordDataConsent(): Promise<void> {
      const key = await ownKey();
      const before = preferences.getText(key);
      const record = { version: currentVersion, acceptee_le: localMomentText(clock.now()) };
      if (!(await preferences.setText(key, JSON.stringify(record)))) {
        // Preferences are read from memory, which has the new record already.
        await (before === undefined ? preferences.remove(key) : preferences.setText(key, before));
        throw new AppError('acceptation non enregistree par le stockage du telephone');
      }
      accepted.value = true;
    },
  };
};
