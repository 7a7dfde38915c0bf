import type { YearMonth } from '../../../core/days';
import { readJsonMap, type JsonMap } from '../../../data/json';
import { writeOver } from '../../../data/keptObject';
import type { Preferences } from '../../../platform/platform';
import { mapItemsOnly, sameReport, type MonthlyReportContent } from '../content/reportContent';
import { isFinalVersion, recordOf, type MonthlyReportRecord } from '../content/reportRecord';

/** What the phone keeps of one month. Its members are those stored. */
export interface MonthlyReportEntry {
  /** Not accepted by the backend yet. */
  readonly local?: MonthlyReportContent | undefined;
  /** The revision that `local` was begun from. */
  readonly base?: number | undefined;
  /** The content that `local` was begun from, where it is known. */
  readonly depart?: MonthlyReportContent | undefined;
  readonly local_le?: string | undefined;
  /** The last content sent, until an answer tells what became of it. */
  readonly envoi?: MonthlyReportContent | undefined;
  readonly serveur?: MonthlyReportRecord | undefined;
  readonly versions?: readonly MonthlyReportRecord[];
  /** What the backend proposes for a month without report. */
  readonly prerempli?: { readonly contenu?: JsonMap; readonly alertes?: readonly unknown[] } | undefined;
  readonly conflit?: ReportConflict | undefined;
  /** Why the backend refused the last sending, apart from a conflict. */
  readonly erreur?: string | undefined;
  readonly actualise_le?: string;
  /** What was not chosen in conflicts, the latest first. */
  readonly ecartees?: readonly MonthlyReportRecord[];
}
export interface ReportConflict {
  readonly code: string;
  readonly message: string;
  /** The backend's report; `null` where it could not be read. */
  readonly rapport: MonthlyReportRecord | null;
}

/** The reports that the phone keeps of one school: an entry for each month, and the final versions whole. */
export class MonthEntries {
  constructor(
    private readonly preferences: Preferences,
    private readonly keyOf: (entry: string) => string,
  ) {}

  #monthKey = (month: YearMonth) => this.keyOf(`rapport_mensuel|${month}`);
  #versionKey = (id: string) => this.keyOf(`rapport_mensuel_version|${id}`);

  read = (month: YearMonth): MonthlyReportEntry => readJsonMap(this.preferences.getText(this.#monthKey(month))) ?? {};

  /**
   * Reads, alters and writes without waiting in between, so that no other change is lost. Answers whether the phone
   * stored it.
   */
  change(month: YearMonth, edit: (entry: MonthlyReportEntry) => MonthlyReportEntry): Promise<boolean> {
    const key = this.#monthKey(month);
    return writeOver(this.preferences, key, () =>
      this.preferences.setText(key, JSON.stringify(edit(this.read(month)))),
    );
  }

  /** Newest first. */
  months(): YearMonth[] {
    const start = this.#monthKey('');
    return this.preferences
      .keys(start)
      .map((key) => key.slice(start.length))
      .filter((month) => /^\d{4}-\d\d$/.test(month))
      .toSorted()
      .toReversed();
  }

  /** What was not chosen in a month's conflicts, whole. */
  notChosen = (month: YearMonth): readonly MonthlyReportRecord[] =>
    mapItemsOnly<MonthlyReportRecord>(this.read(month).ecartees);

  /** Whether the phone stored it: only then may something else take its place. */
  setAside(month: YearMonth, report: Omit<MonthlyReportRecord, 'mois'>): Promise<boolean> {
    const before = this.notChosen(month);
    // whoever was told of a full phone and chooses again finds it once
    const others = before.filter(({ contenu }) => !sameReport(contenu, report.contenu));
    return this.change(month, (entry) => ({
      ...entry,
      ecartees: [notChosen(month, report), ...others],
    }));
  }

  /** A final version can then be printed offline; where the phone is full, the backend still has it. */
  async keepFinalVersion(record: MonthlyReportRecord | undefined): Promise<void> {
    if (record?.id && record.contenu && isFinalVersion(record))
      await this.preferences.setText(this.#versionKey(record.id), JSON.stringify(record));
  }

  /** A version with its content, as far as it lies on the phone. */
  version(id: string): MonthlyReportRecord | undefined {
    const kept = recordOf(readJsonMap(this.preferences.getText(this.#versionKey(id))));
    return (
      kept ??
      this.months()
        .flatMap((month) => this.notChosen(month))
        .find((report) => report.id === id) ??
      this.months()
        .map((month) => this.read(month).serveur)
        .find((report) => report?.id === id && report.contenu)
    );
  }
}

const notChosen = (mois: YearMonth, report: Omit<MonthlyReportRecord, 'mois'>): MonthlyReportRecord => ({
  ...{ ...report, mois, statut: 'ECARTE', finalise_le: null },
  id: `${notChosenMark}${mois}|${report.modifie_le ?? ''}`,
});
const notChosenMark = 'ECARTE|';
/** The backend knows nothing of it. */
export const isNotChosen = (id: string): boolean => id.startsWith(notChosenMark);
