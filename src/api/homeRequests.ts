import { AppError } from '../core/errors';
import { apiPath } from './apiPath';
import { objectOf, readUtf8OrNothing, type JsonObject } from './exchange';
import type { RequestClient } from './requestClient';
import { openEnvelope } from './serverEnvelope';

export async function fetchAnnouncements(requests: RequestClient): Promise<readonly JsonObject[]> {
  const answer = await requests.getJson('/annonces');
  if (answer['status'] !== 'SUCCESS')
    throw new AppError('Les messages ne peuvent pas être chargés pour le moment. Réessayez plus tard.');
  const announcements = objectOf(answer['data'])?.['annonces'];
  if (!Array.isArray(announcements)) throw new TypeError('"annonces" is not a list');
  return announcements.map((announcement) => objectOf(announcement) ?? {});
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
