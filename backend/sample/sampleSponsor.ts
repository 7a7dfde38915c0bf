import type { Data } from '../data/data';

/** The account is a sponsor whose code has brought two colleagues, one of whom has subscribed. */
export const keepSampleSponsor = (data: Data, account: string): void =>
  data.transaction(
    () =>
      void data.sponsors.set(account, {
        code: '7K4M-XY2P',
        filleuls: [
          { nom: 'KOUADIO Marcel', date: '2026-10-12', statut: 'ABONNE' },
          { nom: 'YAO Clarisse', date: '2026-11-03', statut: 'INSCRIT' },
        ],
        commissions: [
          { nom: 'KOUADIO Marcel', montant: 1000, date: '2026-10-12', statut: 'VALIDEE' },
          { nom: 'KOUADIO Marcel', montant: 1000, date: '2026-10-14', statut: 'REFUSEE' },
        ],
        retraits: [],
      }),
  );
