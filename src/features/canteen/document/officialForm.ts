import type { CanteenReportHeader } from '../report/canteenReport';

/** What the official form says in each of its formats. */
export const reportTitle = 'RAPPORT MENSUEL SUR LES STOCKS DE VIVRES';

/** Postal box and telephone of the canteens' direction, which each school writes in. */
export const directionContact = 'BP ………………… - TÉL. …………………';

export const signatures = [
  'Signature du Directeur',
  'Signature du Comité de Suivi de la Cantine',
  'Signature du Gérant',
] as const;

/** A form has room for this many days at least. */
export const leastDayRows = 23;

/** Who reports, line by line. */
export const headerLines = ({ drena, mrpc, iepp, ecole }: CanteenReportHeader) =>
  [
    ['DRENAET', drena],
    ['MR/PC', mrpc],
    ['IEPP', iepp],
    ['ÉCOLE', ecole],
  ] as const;
