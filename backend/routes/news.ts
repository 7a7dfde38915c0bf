/*
 * Gives devices their announcements and the welcome banner, and stores their registration for
 * notifications. Support replies for the account come ahead of the general announcements in one
 * list.
 */
import * as v from 'valibot';
import { Refusal } from '../http/refusal';
import { device } from '../http/route';
import { remark, text } from '../http/shapes';
import { repliesAsAnnouncements } from './support';

/** What the maker tells every teacher: announcements, and one picture on the welcome screen. */
export const newsRoutes = [
  device('GET /annonces', {}, ({ data, account }) => ({
    annonces: [...repliesAsAnnouncements(data, account), ...data.announcements.all()],
  })),
  device(
    'POST /notifications/inscription',
    { body: { plateforme: v.literal('ANDROID'), jeton: v.optional(remark) } },
    ({ data, device: phone, body }) => void data.pushRegistrations.set(phone, { jeton: body.jeton ?? null }),
  ),
  device('GET /bandeau-accueil', {}, ({ data }) => {
    // The last banner stored is the one shown; with none stored, the answer is null.
    const banner = data.banners.all().at(-1);
    if (!banner) return { bandeau: null };
    // The picture is left out here and fetched by the banner's id from the route below, which
    // turns its base64 text back into bytes.
    const { image: _, ...bandeau } = banner;
    return { bandeau };
  }),
  device('GET /bandeau-accueil/image', { query: { id: text } }, ({ data, query }) => {
    const banner = data.banners.get(query.id);
    if (!banner) throw new Refusal("Cette image n'existe plus.", undefined, 404);
    return new Response(Buffer.from(banner.image, 'base64'));
  }),
];
