import { AppError } from '../core/errors';
import { apiPath } from './apiPath';
import { objectOf, readUtf8OrNothing, type JsonObject } from './exchange';
import type { RequestClient } from './requestClient';
import { openEnvelope } from './serverEnvelope';

export async function fetchAnnouncements(requests: RequestClient): Promise<readonly JsonObject[]> {
  const announcements = await fetchMessages(requests, '/annonces', 'annonces');
  return announcements.map((announcement) => objectOf(announcement) ?? {});
}

/** What the teacher wrote to the customer service, with its replies. */
export async function fetchSupportMessages(requests: RequestClient): Promise<readonly JsonObject[]> {
  const messages = await fetchMessages(requests, '/support/messages', 'messages');
  return messages.map((message) => {
    const object = objectOf(message);
    if (!object) throw new TypeError('a message is not an object');
    return object;
  });
}

async function fetchMessages(requests: RequestClient, path: string, member: string): Promise<readonly unknown[]> {
  const answer = await requests.getJson(path);
  if (answer['status'] !== 'SUCCESS')
    throw new AppError('Les messages ne peuvent pas être chargés pour le moment. Réessayez plus tard.');
  const messages = objectOf(answer['data'])?.[member];
  if (!Array.isArray(messages)) throw new TypeError(`"${member}" is not a list`);
  return messages;
}

/** The picture of the home banner; nothing where it has none. A refusal fails: the stored picture then stays. */
export async function fetchBannerImage(
  requests: RequestClient,
  id: string,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const answer = await requests.sendForBytes('GET', apiPath`/bandeau-accueil/image?id=${id}`, undefined, 30);
  if (answer.status !== 200) openEnvelope(answer.status, readUtf8OrNothing(answer));
  return answer.bytes.length > 0 ? answer.bytes : undefined;
}
