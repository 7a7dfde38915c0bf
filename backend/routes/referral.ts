import type { Sponsor } from '../data/model';
import { account, type Work } from '../http/route';

/** Earned for each colleague who subscribes with the sponsor's code. */
const commission = 1000;

/** What a sponsor has earned. Sponsors and their earnings are entered by the maker's desk, in `data.sponsors`. */
export const referralRoutes = [
  account('GET /commerce/conditions', {}, () => ({ commission })),
  account('GET /commerce/parrainage', {}, (call) => {
    const sponsor = sponsorOf(call);
    return sponsor ? { inscrit: true, code: sponsor.code } : { inscrit: false };
  }),
  account('GET /commerce/commissions', {}, (call) => ({ commissions: sponsorOf(call)?.commissions ?? [] })),
  account('GET /commerce/retraits', {}, (call) => ({ retraits: sponsorOf(call)?.retraits ?? [] })),
  account('GET /commerce/filleuls', {}, (call) => ({ filleuls: sponsorOf(call)?.filleuls ?? [] })),
];

const sponsorOf = ({ data, account: id }: Work): Sponsor | undefined => data.sponsors.get(id);
