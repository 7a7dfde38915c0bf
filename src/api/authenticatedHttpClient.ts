import type { StorageHealth } from '../core/storageHealth';
import type { Platform } from '../platform/platform';
import type { DeviceIdentity } from './deviceIdentity';
import { versionText, type DeviceRegistration } from './deviceRegistration';
import { exchange, readUtf8OrNothing, type Answer, type Outgoing } from './exchange';
import type { SessionFlags } from './sessionFlags';
import type { VersionEvaluation } from './versionEvaluation';

/** What tells the backend which phone asks, in which version, and how both are doing. */
export function commonHeaders(
  platform: Platform,
  storageHealth: StorageHealth,
  registration: DeviceRegistration | undefined,
): Record<string, string> {
  const headers: Record<string, string> = {};
  const add = (name: string, value: string | undefined) => {
    if (value && /^[ -~]+$/.test(value)) headers[name] = value; // with any other sign, no request could be made
  };
  add('X-App-Version', versionText(platform));
  if (!registration?.token) return headers;
  add('X-Device-Id', registration.identity);
  add('X-Device-Token', registration.token);
  add('X-Maj-Etat', platform.preferences.getText('maj_integree_dernier_evenement'));
  add('X-Stockage-Local', storageHealth.storageHealthHeader);
  return headers;
}

/** Sends as this phone, and reacts to what an answer says of the phone itself: unknown, elsewhere, outdated. */
export class AuthenticatedHttpClient {
  constructor(
    private readonly platform: Platform,
    private readonly baseUrl: string,
    private readonly storageHealth: StorageHealth,
    private readonly identity: DeviceIdentity,
    private readonly session: SessionFlags,
    private readonly version: VersionEvaluation,
  ) {}

  sendAuthenticated = async (request: Outgoing, signal: AbortSignal): Promise<Answer> => {
    const named = identityNamedBy(request);
    const registration = await (named ? this.identity.loadTokenFor(named) : this.identity.loadDeviceIdentity());
    await registration?.ensureRegistered();
    let tokenSent = registration?.token;
    let answer = await this.#send(request, registration, signal);
    if (answer.status === 401 && readErrorCode(answer) === 'AUTH_EN_TETES_ABSENTS' && !tokenSent) {
      await registration?.ensureRegistered({ force: true });
      tokenSent = registration?.token;
      if (tokenSent) answer = await this.#send(request, registration, signal);
    }
    const code = readErrorCode(answer);
    // The browser has lost its token, and the backend gives no other: to try again is of no use.
    if (answer.status === 401 && registration?.alreadyEnrolled && !registration.token)
      answer = { ...answer, bytes: new TextEncoder().encode(JSON.stringify({ code, message: shutOutText })) };
    if (answer.status === 401 && registration) void onAuthRefused(registration, code, tokenSent);
    if (answer.status === 426) this.version.setBlockingUpdate();
    this.session.updateSessionFlags(request.path, answer.status, code);
    return answer;
  };

  #send(request: Outgoing, registration: DeviceRegistration | undefined, signal: AbortSignal): Promise<Answer> {
    const headers = commonHeaders(this.platform, this.storageHealth, registration);
    return exchange(this.platform.network, this.baseUrl, request, headers, signal);
  }
}

const shutOutText =
  'Le serveur ne reconnaît plus ce téléphone. Seul le service client peut lui rouvrir votre compte : écrivez-lui (« Réglages », « Nous contacter »).';

/** After a 401. The refusal itself stands. */
async function onAuthRefused(
  registration: DeviceRegistration,
  code: string | undefined,
  tokenSent: string | undefined,
): Promise<void> {
  const { token, alreadyEnrolled } = registration;
  if ((token && token !== tokenSent) || code === 'AUTH_JETON_INVALIDE') return;
  if (code === 'AUTH_APPAREIL_NON_ENROLE' || (!token && !alreadyEnrolled)) await registration.registerOnce();
}

/** A request that names an identity is sent with the token of that one. */
function identityNamedBy({ path, body }: Outgoing): string | undefined {
  const inPath = new URLSearchParams(path.split('?')[1]).get('device_id');
  const named = inPath || (body && 'device_id' in body && body.device_id);
  return typeof named === 'string' && named ? named : undefined;
}

function readErrorCode(answer: Answer): string | undefined {
  const code = answer.status === 401 || answer.status === 409 ? readUtf8OrNothing(answer)?.['code'] : undefined;
  return typeof code === 'string' ? code : undefined;
}
