import type { JsonObject } from '../../api/exchange';
import { formatShortDate } from '../../core/days';
import { groupThousands } from '../../core/numbers';
import { textOf } from '../../data/json';

const amountOf = (value: unknown): number | undefined => {
  const amount = Number(textOf(value)?.trim() || Number.NaN);
  return Number.isFinite(amount) ? amount : undefined;
};

/** `12 500 F CFA`; nothing where it is no amount. */
export function amountText(value: unknown): string {
  const amount = amountOf(value);
  return amount === undefined ? '' : `${groupThousands(String(Math.round(amount)))}\u00a0F\u00a0CFA`;
}

/** What was refused was not earned. */
export const totalOf = (items: readonly JsonObject[]): number =>
  items.reduce(
    (total, { montant, statut }) => total + (textOf(statut)?.startsWith('REFUSE') ? 0 : (amountOf(montant) ?? 0)),
    0,
  );

const statuses = new Map([
  ['EN_ATTENTE', 'En attente'],
  ['VALIDEE', 'Validée'],
  ['REFUSEE', 'Refusée'],
  ['PAYE', 'Payé'],
  ['REFUSE', 'Refusé'],
  ['ABONNE', 'Abonné'],
  ['INSCRIT', 'Pas encore abonné'],
]);

/** What is told of a commission, a withdrawal or a colleague under its name or amount. */
export function detailsText({ statut, date }: JsonObject): string {
  const status = textOf(statut) ?? '';
  const day = textOf(date) ?? '';
  return [day && formatShortDate(day), statuses.get(status) ?? status].filter(Boolean).join(' · ');
}
