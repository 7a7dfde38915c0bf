import type { YearMonth } from '../../../core/days';
import { isJsonMap, listIn } from '../../../data/json';
import { schoolYearOfMonth } from '../content/months';
import { asProposal } from '../content/following';
import { carriedOver } from '../content/proposals';
import {
  defaultReportContent,
  normalizeReportContent,
  textFrom,
  type IdentityDefaults,
  type MonthlyReportContent,
} from '../content/reportContent';
import { reportStatusText, type MonthlyReportRecord } from '../content/reportRecord';
import type { MonthEntries, ReportConflict } from './monthEntries';

/** A month's report as it is shown and edited. */
export interface MonthlyReportLoadResult {
  readonly month: YearMonth;
  readonly content: MonthlyReportContent;
  /** That of the backend's report which the content was begun from; 0 where there was none. */
  readonly revision: number;
  readonly serverReport?: MonthlyReportRecord | undefined;
  /** The phone holds changes that the backend has not accepted. */
  readonly pendingLocal: boolean;
  readonly conflict?: ReportConflict | undefined;
  /** What to look at before the report is final. */
  readonly alerts: readonly string[];
  readonly offline: boolean;
  /** Why the backend refused the last sending. */
  readonly error?: string | undefined;
}

interface Kept {
  readonly entries: MonthEntries;
  readonly identity: IdentityDefaults;
}

export function buildLoadResult(kept: Kept, month: YearMonth, { offline = false } = {}): MonthlyReportLoadResult {
  const { local, base, serveur, prerempli, conflit, erreur } = kept.entries.read(month);
  const serverReport = isJsonMap(serveur) ? serveur : undefined;
  const written = [local, serverReport?.contenu].find(isJsonMap);
  const content = written ? normalizeReportContent(written) : proposedContent(kept, month);
  const { identification } = content;
  return {
    month,
    // the year has no field: a report that came without it could never be finalised
    content: identification.annee_scolaire.trim()
      ? content
      : { ...content, identification: { ...identification, annee_scolaire: schoolYearOfMonth(month) } },
    revision: (local ? base : serverReport?.revision) ?? 0,
    serverReport,
    pendingLocal: isJsonMap(local),
    conflict: isJsonMap(conflit) ? conflit : undefined,
    alerts: listIn((serverReport ?? prerempli)?.alertes).map(textFrom),
    offline,
    error: erreur,
  };
}

/** What a report of the month is begun from: as the backend proposed it last, or as the phone does by itself. */
export function proposedContent(kept: Kept, month: YearMonth): MonthlyReportContent {
  const { prerempli } = kept.entries.read(month);
  return isJsonMap(prerempli?.contenu)
    ? normalizeReportContent(prerempli.contenu)
    : prefillFromPreviousMonth(kept, month);
}

/** Proposes what the reports before this month on the phone say of the school. */
function prefillFromPreviousMonth({ entries, identity }: Kept, month: YearMonth): MonthlyReportContent {
  const earlier = entries
    .months()
    .filter((known) => known < month)
    .flatMap((known) => {
      const { local, serveur } = entries.read(known);
      return [local, serveur?.contenu].find(isJsonMap) ?? [];
    });
  return asProposal(carriedOver(defaultReportContent(month, identity), earlier.map(normalizeReportContent)));
}

/** Finalised and not changed since: read, printed and corrected, but never edited. */
export const isReportFinalised = ({ serverReport, pendingLocal }: MonthlyReportLoadResult): boolean =>
  serverReport?.statut === 'FINALISE' && !pendingLocal;

export const isReportStarted = ({ serverReport, pendingLocal }: MonthlyReportLoadResult): boolean =>
  !!serverReport || pendingLocal;

export function reportStatusLabel({ conflict, pendingLocal, serverReport }: MonthlyReportLoadResult): string {
  if (conflict) return 'Conflit à résoudre';
  if (pendingLocal) return 'Synchronisation en attente';
  return serverReport ? reportStatusText(serverReport.statut) : 'Pas commencé';
}
