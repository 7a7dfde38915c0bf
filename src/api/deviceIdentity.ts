import { AppError } from '../core/errors';
import type { Platform } from '../platform/platform';
import { DeviceRegistration } from './deviceRegistration';

/** Refuses what several phones could share: nothing may be stored or sent under it. */
export function requireIdentity(identity: string): void {
  const generic = ['android-inconnu', 'ios-inconnu'].includes(identity.toLowerCase());
  if (!identity.trim() || identity.length > 128 || generic)
    throw new AppError(
      "Identité de l'appareil indisponible. Aucune donnée ne sera enregistrée ou synchronisée sous une identité générique.",
    );
}

/** Who this phone is for the backend. */
export class DeviceIdentity {
  #identifier: string | undefined;
  readonly #registrations = new Map<string, Promise<DeviceRegistration>>();
  /** The registration that requests carry: that of the last identity named. */
  current: DeviceRegistration | undefined;

  constructor(
    private readonly platform: Platform,
    private readonly baseUrl: string,
  ) {}

  /** The phone's identity; fails where the phone has none that is its own. */
  async getDeviceId(): Promise<string> {
    if (this.#identifier) return this.#identifier;
    const own = await this.platform.device.identifier().catch(() => undefined);
    if (!own?.trim())
      throw new AppError("Identifiant Android indisponible. Réessayez sans effacer les données de l'application.");
    const identity = `ANDROID-${own}`;
    requireIdentity(identity);
    return (this.#identifier = identity);
  }

  /** The current registration, or the phone's own made current; nothing where the phone has no identity. */
  async loadDeviceIdentity(): Promise<DeviceRegistration | undefined> {
    if (this.current) return this.current;
    try {
      return await this.loadTokenFor(await this.getDeviceId());
    } catch {
      return undefined;
    }
  }

  /** Makes an identity current, with the token that the phone keeps for it. */
  async loadTokenFor(identity: string): Promise<DeviceRegistration> {
    let loading = this.#registrations.get(identity);
    if (!loading) {
      loading = DeviceRegistration.load(this.platform, this.baseUrl, identity);
      this.#registrations.set(identity, loading);
    }
    return (this.current = await loading);
  }
}
