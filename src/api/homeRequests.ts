import { UnreadableAnswerError } from '../core/errors';
import { apiPath } from './apiPath';
import { objectOf, readUtf8OrNothing, type JsonObject } from './exchange';
import type { RequestClient } from './requestClient';
import { refusalOf } from './serverEnvelope';

export const fetchAnnouncements = (requests: RequestClient): Promise<readonly JsonObject[]> =>
  fetchMessages(requests, '/annonces', 'annonces');

/** What the teacher wrote to the customer service, with its replies. */
export const fetchSupportMessages = (requests: RequestClient): Promise<readonly JsonObject[]> =>
  fetchMessages(requests, '/support/messages', 'messages');

async function fetchMessages(requests: RequestClient, path: string, member: string): Promise<readonly JsonObject[]> {
  const refused = 'Les messages ne peuvent pas être chargés pour le moment. Réessayez plus tard.';
  const { [member]: messages } = await requests.ask('GET', path, undefined, { refused });
  if (!Array.isArray(messages)) throw new UnreadableAnswerError(`"${member}" is not a list`);
  return messages.map((message) => objectOf(message) ?? {});
}

/** The picture of the home banner; nothing where it has none. A refusal fails: the stored picture then stays. */
export async function fetchBannerImage(
  requests: RequestClient,
  id: string,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const answer = await requests.sendForBytes('GET', apiPath`/bandeau-accueil/image?id=${id}`, undefined, 30);
  if (answer.status !== 200) throw refusalOf(answer.status, readUtf8OrNothing(answer) ?? {});
  return answer.bytes.length > 0 ? answer.bytes : undefined;
}
