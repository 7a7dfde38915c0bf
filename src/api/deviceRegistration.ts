import { isWithin } from '../core/clock';
import { withTimeLimit } from '../core/timeLimit';
import type { Platform } from '../platform/platform';
import { exchange, objectOf, readDeclared } from './exchange';

export type RegistrationOutcome = 'jetonObtenu' | 'dejaEnrole' | 'indisponible';

/** The version as the backend reads it: name, plus sign, build number. */
export const versionText = ({ device: { version } }: Platform): string =>
  version.name && `${version.name}+${version.build}`;

/** One identity and the token that proves it to the backend. The token is kept in the vault only. */
export class DeviceRegistration {
  /** The backend has registered this identity before, and does not give its token again. */
  alreadyEnrolled = false;
  #lastAttempt = -Infinity;
  #registering: Promise<RegistrationOutcome> | undefined;
  /** Whether the vault holds the token: without it the next start would have none. */
  #kept = true;

  private constructor(
    private readonly platform: Platform,
    private readonly baseUrl: string,
    readonly identity: string,
    public token: string | undefined,
  ) {}

  static async load(platform: Platform, baseUrl: string, identity: string): Promise<DeviceRegistration> {
    return new DeviceRegistration(platform, baseUrl, identity, await readStoredToken(platform, identity));
  }

  /** Registers where there is no token yet, at most every 30 seconds unless forced. Never fails. */
  async ensureRegistered({ force = false } = {}): Promise<void> {
    if (this.#registering) {
      await this.#registering; // else the request would go without its token
      return;
    }
    if (this.token && this.#kept) return;
    if (!force && isWithin(30_000, this.#lastAttempt, this.platform.clock)) return;
    if (!this.token && !this.alreadyEnrolled) {
      await this.registerOnce();
      return;
    }
    this.#lastAttempt = this.#now();
    if (this.token) await this.#storeDeviceToken(this.token);
    else this.token = await readStoredToken(this.platform, this.identity); // the vault could not be read at the start
  }

  registerOnce(): Promise<RegistrationOutcome> {
    return (this.#registering ??= this.#registerDevice()
      .catch(() => 'indisponible' as const)
      .finally(() => (this.#registering = undefined)));
  }

  async #registerDevice(): Promise<RegistrationOutcome> {
    this.#lastAttempt = this.#now();
    const version = versionText(this.platform);
    const request = { method: 'POST', path: '/device/register', body: { device_id: this.identity } } as const;
    const headers: Record<string, string> = version ? { 'X-App-Version': version } : {};
    const answer = await withTimeLimit(this.platform.clock, 20, (signal) =>
      exchange(this.platform.network, this.baseUrl, request, headers, signal),
    );
    if (answer.status === 409) {
      this.alreadyEnrolled = true;
      return 'dejaEnrole';
    }
    const token = answer.status === 200 && objectOf(readDeclared(answer)['data'])?.['token'];
    if (typeof token !== 'string' || !token) return 'indisponible';
    await this.#storeDeviceToken(token);
    return 'jetonObtenu';
  }

  /** Stored before it is used: until its first use the backend gives a lost token again. */
  async #storeDeviceToken(token: string): Promise<void> {
    this.#kept = await this.platform.vault.write(deviceTokenKey(this.identity), token).catch(() => false);
    this.token = token;
    this.alreadyEnrolled = false;
  }

  #now = () => this.platform.clock.now().getTime();
}

const readStoredToken = async ({ vault }: Platform, identity: string): Promise<string | undefined> =>
  (await vault.read(deviceTokenKey(identity)).catch(() => undefined)) || undefined;

const deviceTokenKey = (identity: string) => `securite_jeton_appareil_${identity}`;
