import { mapIn } from '../../../data/json';
import { proposalIn, upToDate } from '../content/following';
import { mapItemsOnly, normalizeReportContent, sameReport, type MonthlyReportContent } from '../content/reportContent';
import type { MonthlyReportRecord } from '../content/reportRecord';
import type { MonthlyReportEntry } from './monthEntries';

/**
 * The entry once the backend's present report is known. It may hold what this phone sent without getting an answer:
 * then the director's own change is no conflict.
 */
export function withServerReport(
  entry: MonthlyReportEntry,
  report: MonthlyReportRecord | undefined,
): MonthlyReportEntry {
  const { local, envoi, conflit } = entry;
  const known: MonthlyReportEntry = {
    ...entry,
    envoi: undefined,
    serveur: report,
    conflit: conflit && { ...conflit, rapport: report ?? null },
  };
  if (!local || !report?.contenu) return known;
  // the backend has brought up to date what it got
  const theirs = normalizeReportContent(report.contenu);
  const isTheirs = (own: MonthlyReportContent) => sameReport(upToDate(own, proposalIn(theirs)), theirs);
  if (isTheirs(local)) return withoutLocalCopy(known);
  return envoi && isTheirs(envoi) ? { ...known, base: report.revision ?? 0, depart: theirs } : known;
}

/** The entry after the backend took `sent`: what was typed meanwhile stays, as a change of the new revision. */
export function withAcceptedCopy(
  entry: MonthlyReportEntry,
  sent: MonthlyReportEntry['local'],
  saved: MonthlyReportRecord,
): MonthlyReportEntry {
  const { local, local_le } = entry;
  const typedSince = local && JSON.stringify(local) !== JSON.stringify(sent);
  return {
    ...withRecord(withoutLocalCopy(entry), saved),
    ...(typedSince && { local, local_le, base: saved.revision ?? 0, depart: normalizeReportContent(saved.contenu) }),
  };
}

export const withoutLocalCopy = (entry: MonthlyReportEntry): MonthlyReportEntry => ({
  ...entry,
  ...{ local: undefined, local_le: undefined, base: undefined, depart: undefined, envoi: undefined },
  ...{ conflit: undefined, erreur: undefined },
});

/** The record is the month's report from now on, and stands among its versions, the highest first. */
export function withRecord(entry: MonthlyReportEntry, record: MonthlyReportRecord): MonthlyReportEntry {
  const { vide, contenu, alertes = [] } = record;
  if (vide) return { ...entry, serveur: undefined, versions: [], prerempli: { contenu: mapIn(contenu), alertes } };
  const listed = { ...record, contenu: undefined, totaux: undefined };
  const others = mapItemsOnly<MonthlyReportRecord>(entry.versions).filter(({ id }) => id !== record.id);
  const versions = [listed, ...others].toSorted((one, other) => (other.version ?? 0) - (one.version ?? 0));
  return { ...entry, serveur: record, versions };
}
