import * as v from 'valibot';
import type { ReviewState } from '../data/model';
import { device, type Work } from '../http/route';
import { integer, written } from '../http/shapes';

/** A teacher is asked after a few days of use, and again a month after « Plus tard ». */
const day = 24 * 3_600_000;
const wait = ({ postponed }: ReviewState) => (postponed ? 30 : 3) * day;
/** Not over the lessons of the day. Côte d'Ivoire lives by this time all year, wherever the backend is. */
const isEvening = (now: Date) => now.getUTCHours() >= 17;

/** What teachers think of the application. */
export const reviewRoutes = [
  device('GET /avis/invitation', {}, (call) => {
    const state = stateOf(call);
    const now = call.now();
    const isTime = isEvening(now) && now.getTime() - Date.parse(state.since) >= wait(state);
    return { proposer: isTime && !state.refused && !state.review };
  }),
  device('POST /avis/reponse', { body: { choix: v.picklist(['refus', 'plus_tard']) } }, (call) => {
    const refused = call.body.choix === 'refus';
    keep(call, { ...stateOf(call), since: call.now().toISOString(), refused, postponed: !refused });
  }),
  device(
    'POST /avis',
    {
      body: {
        note: v.pipe(integer, v.minValue(1), v.maxValue(5)),
        prenom: written('prenom'),
        commentaire: written('commentaire'),
      },
    },
    (call) => keep(call, { ...stateOf(call), review: call.body }),
  ),
];

const stateOf = (call: Work): ReviewState =>
  call.data.reviews.get(call.account) ??
  call.data.reviews.set(call.account, { since: call.now().toISOString(), refused: false });

const keep = ({ data, account }: Work, state: ReviewState): void => void data.reviews.set(account, state);
