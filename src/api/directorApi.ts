import { NoConnectionError, ServerRefusal, TimeoutError } from '../core/errors';
import { objectOf, readUtf8, type Answer, type JsonObject } from './exchange';
import type { Method, RequestClient } from './requestClient';

/** The requests of the director's space, and of what teachers send to their direction. */
export class DirectorApi {
  constructor(private readonly requests: RequestClient) {}

  /** The answer's `data`. Fails with a `NoConnectionError` or a `ServerRefusal`. */
  async request(method: Method, path: string, body: object = {}): Promise<JsonObject> {
    // photographs and files travel in the body: a weak network takes minutes for them
    const seconds = method === 'POST' && JSON.stringify(body).length > 200_000 ? 180 : 25;
    const received = await this.requests.sendForBytes(method, path, body, seconds).catch((failure: unknown) => {
      throw failure instanceof TimeoutError ? new NoConnectionError() : failure;
    });
    const answer = readable(received);
    const { status, data, code, message } = answer;
    if (received.status < 400 && status === 'SUCCESS') return objectOf(data) ?? {};
    throw new ServerRefusal(received.status, textOf(code, 'ERREUR'), textOf(message, 'Refus du serveur.'));
  }
}

const textOf = (value: unknown, otherwise: string) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : otherwise;

function readable(received: Answer): JsonObject {
  try {
    return readUtf8(received);
  } catch {
    const message = 'Le serveur est momentanément indisponible. Réessayez dans quelques minutes.';
    throw new ServerRefusal(received.status, 'REPONSE_INVALIDE', message);
  }
}

const sentences: Readonly<Record<string, string>> = {
  ROLE_ABSENT: "Le rôle Directeur n'est pas (ou plus) actif sur ce compte.",
  CONSENTEMENT_ABSENT: "L'enseignant n'a pas accepté le partage nominatif : chiffres globaux seulement.",
  CLASSE_NON_RATTACHEE: "Cette classe n'est pas rattachée à votre établissement.",
  FONCTION_INACTIVE: "L'Espace Directeur n'est pas encore disponible.",
};

/** The sentence to show for a failed request of this client. */
export function directorErrorText(failure: unknown): string {
  if (failure instanceof NoConnectionError) return 'Pas de connexion au serveur.';
  if (failure instanceof ServerRefusal) return sentences[failure.code ?? ''] ?? failure.message;
  return 'Une erreur est survenue.';
}
