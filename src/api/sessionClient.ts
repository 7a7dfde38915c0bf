/*
 * Sends requests about the account through `RequestClient` and words a missing connection for the
 * teacher. Taking and releasing the session both pass through `request`, so they share its limit
 * of 20 seconds.
 */
import { AppError, NoConnectionError, TimeoutError } from '../core/errors';
import type { JsonObject } from './exchange';
import type { Method, RequestClient } from './requestClient';

/** Requests about the account. */
export class SessionClient {
  constructor(private readonly requests: RequestClient) {}

  async request(method: Method, path: string, body?: object): Promise<JsonObject> {
    const refused = "Le serveur n'a pas pu répondre. Réessayez plus tard.";
    // Other failures are thrown on unchanged, so callers can still read a refusal's status and
    // code.
    return this.requests.ask(method, path, body, { refused, seconds: 20 }).catch((failure: unknown) => {
      throw failure instanceof NoConnectionError || failure instanceof TimeoutError
        ? new AppError('Pas de connexion au serveur. Réessayez quand vous serez connecté.')
        : failure;
    });
  }

  /** Opens the account on this phone, and closes it on the other. */
  takeSession(): Promise<JsonObject> {
    return this.request('POST', '/compte/session/prendre');
  }
  async releaseSession(): Promise<void> {
    await this.request('POST', '/compte/session/liberer');
  }
}
