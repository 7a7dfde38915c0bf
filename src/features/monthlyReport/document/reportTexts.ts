import { dayOf } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { isCount, textFrom } from '../content/reportContent';
import type { MonthlyReportRecord } from '../content/reportRecord';

/** A text or an answer; who reads a final report only learns that there was none. */
export function reportValueText(value: unknown, final: boolean): string {
  if (typeof value === 'boolean') return value ? 'Oui' : 'Non';
  const text = textFrom(value);
  return text.trim() ? text : missingText(final);
}
export const missingText = (final: boolean): string => (final ? 'Non renseigné' : 'À renseigner');

export const reportNumberText = (value: unknown, final: boolean): string =>
  isCount(value) ? String(value) : final ? '—' : '?';

/** `15/03/26`, in local time; nothing for a text that is no date. */
export function reportDateText(value: unknown): string {
  const moment = safeParse(textFrom(value));
  return moment ? formatShortDate(dayOf(moment)) : '';
}

export function reportVersionLine({ statut, version = 1, finalise_le }: MonthlyReportRecord): string {
  const finalised = `Version ${version} finalisée le ${reportDateText(finalise_le)}`;
  if (statut === 'FINALISE') return finalised;
  if (statut === 'REMPLACE') return `${finalised}, remplacée par une version corrigée`;
  return 'DOCUMENT DE TRAVAIL (brouillon non finalisé)';
}
