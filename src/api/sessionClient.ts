import { NoConnectionError, SessionRequestError } from '../core/errors';
import { objectOf, type JsonObject } from './exchange';
import type { Method, RequestClient } from './requestClient';

/** Requests about the account: every failure is a sentence to show. */
export class SessionClient {
  constructor(private readonly requests: RequestClient) {}

  /** The `data` of a successful answer. */
  async request(method: Method, path: string, body?: object): Promise<JsonObject> {
    const { status, answer } = await this.requests.sendForStatus(method, path, body).catch((failure: unknown) => {
      throw failure instanceof NoConnectionError
        ? new SessionRequestError('Pas de connexion au serveur. Réessayez quand vous serez connecté.')
        : failure;
    });
    if (status === 200 && answer['status'] === 'SUCCESS') return objectOf(answer['data']) ?? {};
    const { message, code } = answer;
    throw new SessionRequestError(
      typeof message === 'string' ? message : "Le serveur n'a pas pu répondre. Réessayez plus tard.",
      typeof code === 'string' ? code : undefined,
    );
  }

  /** Opens the account on this phone, and closes it on the other. */
  async takeSession(): Promise<void> {
    await this.request('POST', '/compte/session/prendre');
  }
  async releaseSession(): Promise<void> {
    await this.request('POST', '/compte/session/liberer');
  }
}
