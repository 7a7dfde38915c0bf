import { objectOf, readUtf8, readUtf8OrNothing } from '../../api/exchange';
import type { RequestClient } from '../../api/requestClient';
import { TimeoutError } from '../../core/errors';
import { textOf } from '../../data/json';

/** Whether the backend wants this teacher asked now: it remembers who refused and who put it off. */
export async function isInvited(requests: RequestClient): Promise<boolean> {
  try {
    const answer = await requests.sendForBytes('GET', '/avis/invitation', undefined, 10);
    return answer.status === 200 && objectOf(readUtf8OrNothing(answer)?.['data'])?.['proposer'] === true;
  } catch {
    return false;
  }
}

/** One that is lost costs nothing: the backend then invites again. */
export const sendRatingAnswer = (requests: RequestClient, choix: 'refus' | 'plus_tard'): Promise<unknown> =>
  requests.sendForBytes('POST', '/avis/reponse', { choix }, 10).catch(() => {});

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
    const answer = await requests.sendForBytes('POST', '/avis', body, 15);
    const { message } = readUtf8(answer);
    if (answer.status === 200) return undefined;
    return textOf(message) || "L'envoi a échoué. Réessayez dans un instant.";
  } catch (failure) {
    return failure instanceof TimeoutError
      ? 'Le serveur ne répond pas. Réessayez dans un instant.'
      : 'Pas de connexion. Réessayez quand le réseau est revenu.';
  }
}
