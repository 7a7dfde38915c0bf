import * as v from 'valibot';
import type { ReviewState } from '../data/model';
import { device, type Work } from '../http/route';
import { integer, written } from '../http/shapes';

/** A teacher is asked after a few days of use, and again as long after « Plus tard ». */
const fewDays = 3 * 24 * 3_600_000;

/** What teachers think of the application. */
export const reviewRoutes = [
  device('GET /avis/invitation', {}, (call) => {
    const { since, refused, review } = stateOf(call);
    return { proposer: !refused && !review && call.now().getTime() - Date.parse(since) >= fewDays };
  }),
  device('POST /avis/reponse', { body: { choix: v.picklist(['refus', 'plus_tard']) } }, (call) => {
    const refused = call.body.choix === 'refus';
    keep(call, { ...stateOf(call), since: call.now().toISOString(), refused });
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
