import type { YearMonth } from '../../../core/days';
import { onceForEach } from '../../../core/onceForEach';
import { asProposal, followingLists, remembering, upToDate } from './following';
import { schoolYearOfMonth } from './months';
import { carriedOver } from './proposals';
import {
  defaultReportContent,
  type IdentityDefaults,
  type MonthlyReportContent,
  type SchoolLists,
} from './reportContent';

interface KnownReport {
  readonly id: string;
  readonly mois: YearMonth;
  readonly contenu: MonthlyReportContent;
}
interface Known<Report> {
  /** One for each month, the newest first. */
  readonly reports: readonly Report[];
  /** What is known of the school in a school year. */
  readonly schoolOf: (year: string) => { readonly identity: IdentityDefaults; readonly lists: SchoolLists };
  /** Whether it stays as it was written. */
  readonly isClosed: (report: Report) => boolean;
}

/**
 * The reports of a school as they stand today: one that is not closed follows the month before it and the school's lists,
 * where the director has changed nothing. `proposed`: what a month without report begins with.
 */
export function standingReports<Report extends KnownReport>({ reports, schoolOf, isClosed }: Known<Report>) {
  const standing = onceForEach<MonthlyReportContent>();
  const earlierThan = (month: YearMonth): MonthlyReportContent[] =>
    reports.filter(({ mois }) => mois < month).map((report) => today(report));
  const proposed = (month: YearMonth, own?: MonthlyReportContent): MonthlyReportContent => {
    const { identity, lists } = schoolOf(schoolYearOfMonth(month));
    const begun = carriedOver(defaultReportContent(month, identity), earlierThan(month));
    const { listes } = begun;
    const known = remembering(remembering(lists, own?.listes), listes && { ...listes, niveaux: [] });
    return asProposal(followingLists(begun, known));
  };
  const today = (report: Report): MonthlyReportContent =>
    isClosed(report)
      ? report.contenu
      : standing(report.id, () => upToDate(report.contenu, proposed(report.mois, report.contenu)));
  return { earlierThan, proposed: (month: YearMonth) => proposed(month), today };
}
