/*
 * Builds the objects that talk to the backend and ties them to one shared identity, session and
 * version state. `requests` goes through the authenticated client, which registers the phone and
 * reacts to refusals; `openRequests` goes straight to `exchange` and does neither.
 */
import type { StorageHealth } from '../core/storageHealth';
import type { Platform } from '../platform/platform';
import { AuthenticatedHttpClient, commonHeaders } from './authenticatedHttpClient';
import { BackendProbe } from './backendProbe';
import { DeviceIdentity } from './deviceIdentity';
import { exchange } from './exchange';
import { RequestClient } from './requestClient';
import { SessionFlags } from './sessionFlags';
import { VersionEvaluation } from './versionEvaluation';

/** Everything that one application needs to talk to its backend; nothing is sent before the first request. */
export function connectBackend(platform: Platform, baseUrl: string, storageHealth: StorageHealth) {
  const identity = new DeviceIdentity(platform, baseUrl);
  const session = new SessionFlags();
  // Given as a function because `identity.current` changes as the phone gets its identity and
  // token: headers made here once would stay without them.
  const version = new VersionEvaluation(platform, baseUrl, () =>
    commonHeaders(platform, storageHealth, identity.current),
  );
  const client = new AuthenticatedHttpClient(platform, baseUrl, storageHealth, identity, session, version);
  return {
    identity,
    session,
    version,
    probe: new BackendProbe(platform, baseUrl),
    requests: new RequestClient(platform.clock, client.sendAuthenticated),
    openRequests: new RequestClient(platform.clock, (request, signal) =>
      exchange(platform.network, baseUrl, request, commonHeaders(platform, storageHealth, identity.current), signal),
    ),
  };
}
