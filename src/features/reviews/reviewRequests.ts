import type { RequestClient } from '../../api/requestClient';
import { ServerRefusal, TimeoutError } from '../../core/errors';

/** Whether the backend wants this teacher asked now: it remembers who refused and who put it off. */
export const isInvited = (requests: RequestClient): Promise<boolean> =>
  requests.ask('GET', '/avis/invitation').then(
    ({ proposer }) => proposer === true,
    () => false,
  );

/** One that is lost costs nothing: the backend then invites again. */
export const sendRatingAnswer = (requests: RequestClient, choix: 'refus' | 'plus_tard'): Promise<unknown> =>
  requests.ask('POST', '/avis/reponse', { choix }).catch(() => {});

export interface Review {
  /** From 1 to 5. */
  readonly note: number;
  readonly firstName: string;
  readonly comment: string;
}

/** Nothing once it is sent, else why it was not. */
export async function sendReview(requests: RequestClient, review: Review): Promise<string | undefined> {
  const { note, firstName, comment } = review;
  try {
    const body = { note, prenom: firstName.trim(), commentaire: comment.trim() };
    await requests.ask('POST', '/avis', body, { refused: "L'envoi a échoué. Réessayez dans un instant." });
    return undefined;
  } catch (failure) {
    if (failure instanceof ServerRefusal) return failure.message;
    return failure instanceof TimeoutError
      ? 'Le serveur ne répond pas. Réessayez dans un instant.'
      : 'Pas de connexion. Réessayez quand le réseau est revenu.';
  }
}
